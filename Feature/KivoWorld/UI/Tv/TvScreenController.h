#pragma once
#include "Records/Members.h"
#include "Tv/TvScreenRequest.h"
#include "UI/AbstractScreenController.h"

class ITtsService;
class ITvScreenPresenter;
class IUiVisibilityCoordinator;
class TvScreenView;

// Turns a request to watch a TV into a visit: the camera moves in, the programme plays, and the camera returns. All that lies
// between a DialogueStartedSignal and a DialogueCanceledSignal. Of the requests that come during a visit, only the last is
// served.
class TvScreenController final : public AbstractScreenController {
public:
    void Construct(ConstructBase<AbstractScreenController>, ITvScreenRequestQueue& screenRequests, ITvScreenPresenter& presenter,
                   ITtsService& ttsService, IUiVisibilityCoordinator& uiVisibility);

protected:
    void OnStarted() override;
    void OnDestroyed() override { CancelActiveRun(); }
    // Ends the programme, but lets the camera return.
    void CancelActiveRun() override;

private:
    Task<> RunScreen(TvScreenRequest request, std::optional<Task<>> previousRun, int version);
    Task<> Visit(TvScreenRequest request);
    Task<> Watch(TvScreenRequest request, CancelToken token);
    Task<> Leave(Ref<TvScreenStage> stage, CancelToken token);
    void ShowWorld(bool interaction, bool markers);

    Ref<TvScreenView> _view;

    ITvScreenRequestQueue* _screenRequests = nullptr;
    ITvScreenPresenter* _presenter = nullptr;
    ITtsService* _ttsService = nullptr;
    IUiVisibilityCoordinator* _uiVisibility = nullptr;

    std::optional<Task<>> _activeRun;  // the latest
    int _requestVersion = 0;

public:
    using Serialised = Members<TvScreenController, &TvScreenController::_view>;
};
