#pragma once
#include "Bulletin/IBulletinScreenView.h"
#include "Records/Members.h"
#include "UI/AbstractDocumentView.h"
#include "UI/Components/PaginationControls.h"
#include "UI/PendingAction.h"

class BulletinNotice;
class Clocks;
class HintPopup;
class ICameraController;
class ScrollViewElement;

// One notice at a time, which opens as the camera arrives at the board and slides aside when the page is turned.
// Both are transitions of the sheet. Their ends drive the view, so the notice and its slot must each have one.
class BulletinScreenView final : public AbstractDocumentView, public IBulletinScreenView {
public:
    void Construct(const Clocks& clocks, const ICameraController* camera);

    void Show() override;
    void ShowMessage(const std::string& message) override;
    void Hide() override;
    void SetNeighborStyles(BulletinNoticeStyle previous, BulletinNoticeStyle next) override;
    void ShowPage(const BulletinPage& page, const std::string& sectionName, BulletinNoticeStyle style) override;
    Task<BulletinScreenAction> WaitForActionAsync(CancelToken token) override;

protected:
    void Bind(Element& root) override;

private:
    struct Page {
        BulletinPage Text;
        std::string SectionName;
        BulletinNoticeStyle Style = BulletinNoticeStyle::Note;
    };

    void Open(bool hasNotices);
    void FollowCamera();
    float GetCameraSecondsRemaining(float elapsed) const;
    void HandleTransitionEnd(const TransitionEndEvent& event);
    void ShowGhosts(bool areShown);
    void HideImmediate(Element& root);

    void OnPaginationPressed(PaginationDirection direction);
    void EnterPendingPage();
    void SetSlotOffstage(int side);
    void ReturnSlot();
    void RenderPendingPage();
    void RenderPage(const Page& page);

    float _openLeadSeconds = 0.17f;     // the notice begins to open this long before the camera arrives
    float _minOpenDelaySeconds = 0.1f;  // the camera's move counts as lasting at least this long

    const Clocks* _clocks = nullptr;
    const ICameraController* _camera = nullptr;

    std::shared_ptr<Element> _noticeSlot, _title, _body;
    std::shared_ptr<BulletinNotice> _notice, _previousGhost, _nextGhost;
    std::shared_ptr<PaginationControls> _paginationControls;
    std::shared_ptr<ScrollViewElement> _scroll;
    std::shared_ptr<HintPopup> _hintPopup;
    std::shared_ptr<ScheduledItem> _followCamera, _returnSlot;

    PendingAction<BulletinScreenAction> _action;
    bool _isVisible = false;
    double _openStartedAt = 0;
    // -1 towards the previous notice, +1 towards the next: of the turn that was asked for, and of the one under way.
    int _pendingSlideDirection = 0, _slideDirection = 0;
    std::optional<Page> _pendingPage;  // waits until the slot is out of sight

public:
    using Serialised =
        Members<BulletinScreenView, &BulletinScreenView::_openLeadSeconds, &BulletinScreenView::_minOpenDelaySeconds>;
};
