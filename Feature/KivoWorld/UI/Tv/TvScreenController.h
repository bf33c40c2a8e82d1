#pragma once
#include "Dialogue/ConversationSignals.h"
#include "Dialogue/NarrelProjectRegistry.h"
#include "Records/Members.h"
#include "Scene/Component.h"
#include "Tasks/Task.h"
#include "Tv/TvScreenRequest.h"

class ITtsService;
class ITvScreenPresenter;
class IUiVisibilityCoordinator;
class TvScreenView;

// Turns a request to watch a TV into a visit: the camera moves in, the programme plays, and the camera returns. All that lies
// between a DialogueStartedSignal and a DialogueCanceledSignal. Of the requests that come during a visit, only the last is
// served.
class TvScreenController final : public Component {
public:
    void Construct(ITvScreenRequestQueue& screenRequests, ITvScreenPresenter& presenter, ITtsService& ttsService,
                   CancelSource& activity, ISubscriber<DialogueCancelRequestedSignal>& cancelRequested,
                   ISubscriber<NarrelProjectRegistryChangedSignal>& registryChanged, IPublisher<DialogueStartedSignal>& started,
                   IPublisher<DialogueCanceledSignal>& canceled, IUiVisibilityCoordinator& uiVisibility);

protected:
    void OnStarted() override;
    void OnDestroyed() override { CancelActiveRun(); }

private:
    void DrainPendingRequest();
    void CancelActiveRun();
    Task<> RunScreen(TvScreenRequest request, std::optional<Task<>> previousRun, int version);
    Task<> Visit(TvScreenRequest request);
    Task<> Watch(TvScreenRequest request, CancelToken token);
    Task<> Leave(Ref<TvScreenStage> stage, CancelToken token);
    void ShowWorld(bool interaction, bool markers);

    Ref<TvScreenView> _view;

    ITvScreenRequestQueue* _screenRequests = nullptr;
    ITvScreenPresenter* _presenter = nullptr;
    ITtsService* _ttsService = nullptr;
    CancelToken _activity;
    ISubscriber<DialogueCancelRequestedSignal>* _cancelRequested = nullptr;
    ISubscriber<NarrelProjectRegistryChangedSignal>* _registryChanged = nullptr;
    IPublisher<DialogueStartedSignal>* _started = nullptr;
    IPublisher<DialogueCanceledSignal>* _canceled = nullptr;
    IUiVisibilityCoordinator* _uiVisibility = nullptr;

    std::optional<CancelSource> _runCancellation;  // ends the programme, but lets the camera return
    std::optional<Task<>> _activeRun;              // the latest
    int _requestVersion = 0;

public:
    using Serialised = Members<TvScreenController, &TvScreenController::_view>;
};
