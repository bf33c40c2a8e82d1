#include "UI/Tv/TvScreenController.h"

#include "Audio/Voices/ITtsService.h"
#include "Foundation/KivoWorldLog.h"
#include "Tasks/Quietly.h"
#include "Tv/TvScreenStage.h"
#include "UI/Guidance/IUiVisibilityCoordinator.h"
#include "UI/Tv/TvScreenView.h"

#include <fmt/format.h>

namespace {

Task<> LoggingFailure(Task<> step) {
    try {
        co_await Quietly(step);
    } catch (const std::exception& failure) { KivoWorldLog.Error(fmt::format("TV screen run failed: {}", failure.what())); }
}

}  // namespace

void TvScreenController::Construct(ITvScreenRequestQueue& screenRequests, ITvScreenPresenter& presenter, ITtsService& ttsService,
                                   CancelSource& activity, ISubscriber<DialogueCancelRequestedSignal>& cancelRequested,
                                   ISubscriber<NarrelProjectRegistryChangedSignal>& registryChanged,
                                   IPublisher<DialogueStartedSignal>& started, IPublisher<DialogueCanceledSignal>& canceled,
                                   IUiVisibilityCoordinator& uiVisibility) {
    _screenRequests = &screenRequests;
    _presenter = &presenter;
    _ttsService = &ttsService;
    _activity = activity;
    _cancelRequested = &cancelRequested;
    _registryChanged = &registryChanged;
    _started = &started;
    _canceled = &canceled;
    _uiVisibility = &uiVisibility;
}

void TvScreenController::OnStarted() {
    _view->ExitClicked.Subscribe(*this, [this] { CancelActiveRun(); });
    _screenRequests->RequestQueued().Subscribe(*this, [this] { DrainPendingRequest(); });
    _cancelRequested->Subscribe(*this, [this](const auto&) { CancelActiveRun(); });
    _registryChanged->Subscribe(*this, [this](const auto&) { CancelActiveRun(); });
    DrainPendingRequest();
}

void TvScreenController::DrainPendingRequest() {
    if (auto request = _screenRequests->TryConsume()) _activeRun = RunScreen(std::move(*request), _activeRun, ++_requestVersion);
}

void TvScreenController::CancelActiveRun() {
    if (!_runCancellation) return;
    CancelSource(*_runCancellation).Cancel();  // a copy, since the run may clean up inside the call
    _ttsService->Stop();
}

// It never fails, or every later run would fail with it.
Task<> TvScreenController::RunScreen(TvScreenRequest request, std::optional<Task<>> previousRun, int version) {
    CancelActiveRun();
    if (previousRun) co_await *std::exchange(previousRun, std::nullopt);
    if (version != _requestVersion || Ended().IsCancelled() || _activity.IsCancelled()) co_return;
    if (request.Stage && request.Stage->IsReady()) co_await LoggingFailure(Visit(std::move(request)));
}

Task<> TvScreenController::Visit(TvScreenRequest request) {
    const auto stage = request.Stage;
    const CancelSource visit({_activity, Ended(), stage->DisabledToken()});
    _runCancellation = CancelSource({CancelToken(visit)});
    const bool worldVisible = _uiVisibility->IsVisible(UiElement::WorldInteraction);
    const bool poiVisible = _uiVisibility->IsVisible(UiElement::PoiMarkers);
    _started->Publish({});

    co_await LoggingFailure(Watch(std::move(request), *_runCancellation));
    co_await LoggingFailure(Leave(stage, visit));

    if (stage) stage->Release();
    if (_view) _view->EndVisit();
    _runCancellation.reset();
    ShowWorld(worldVisible, poiVisible);
    _canceled->Publish({});
}

Task<> TvScreenController::Watch(TvScreenRequest request, CancelToken token) {
    ShowWorld(false, false);
    _view->BeginVisit(request.Stage);
    const Rect frame = co_await _view->WaitForFrameAsync(token);
    co_await request.Stage->EnterAsync(frame, token);
    co_await _presenter->RunAsync(_view, request.TvKey, token);
}

Task<> TvScreenController::Leave(Ref<TvScreenStage> stage, CancelToken token) {
    _ttsService->Stop();
    if (_view) _view->Hide();
    if (stage) co_await stage->ReturnAsync(token);
}

void TvScreenController::ShowWorld(bool interaction, bool markers) {
    _uiVisibility->SetVisible(UiElement::WorldInteraction, interaction);
    _uiVisibility->SetVisible(UiElement::PoiMarkers, markers);
}
