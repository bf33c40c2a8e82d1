#pragma once
#include "Tv/ITvScreenPresenter.h"
#include "UI/AbstractDocumentView.h"
#include "UI/Components/PaginationControls.h"
#include "UI/PendingAction.h"

class TvScreenStage;

// What surrounds a TV that is being watched: its caption, its channel and the way out. The picture is the cabinet's own, which
// is seen through an empty slot.
class TvScreenView final : public AbstractDocumentView, public ITvScreenView {
public:
    void BeginVisit(Ref<TvScreenStage> stage);
    // Where the slot is once it has been laid out, as the stage wants it. Fails with TimedOut if that doesn't happen.
    Task<Rect> WaitForFrameAsync(CancelToken token);
    void EndVisit();

    void Show() override;
    void ShowMessage(const std::string& message) override;
    void Hide() override;
    void SetShowNavigationEnabled(bool enabled) override;
    void SetTitle(const std::string& title) override;
    void SetCaption(const std::string& text) override;
    void ClearCaption() override { SetCaption(""); }
    void SetImage(const Sprite* still) override;
    Task<TvScreenAction> WaitForActionAsync(CancelToken token) override;

    Event<> ExitClicked;

private:
    void Bind(Element& root) override;
    std::optional<Rect> TryGetFrame();
    Task<Rect> PollFrameAsync(CancelToken token);
    void HandleGeometryChanged();
    void OnExitClicked();

    std::shared_ptr<Element> _slot;
    std::shared_ptr<PaginationControls> _paginationControls;
    std::shared_ptr<LabelElement> _caption;

    // Of the visit.
    Ref<TvScreenStage> _screenStage;
    PendingAction<TvScreenAction> _action;
    bool _exitRequested = false;
};
