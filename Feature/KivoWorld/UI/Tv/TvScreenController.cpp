#include "UI/Tv/TvScreenController.h"

#include "Audio/Voices/ITtsService.h"
#include "Foundation/TaskFailures.h"
#include "Tv/TvScreenStage.h"
#include "UI/Guidance/IUiVisibilityCoordinator.h"
#include "UI/Tv/TvScreenView.h"

namespace {

constexpr auto TvRunFailed = "TV screen run failed";

}  // namespace

void TvScreenController::Construct(ConstructBase<AbstractScreenController>, ITvScreenRequestQueue& screenRequests,
                                   ITvScreenPresenter& presenter, ITtsService& ttsService,
                                   IUiVisibilityCoordinator& uiVisibility) {
    _screenRequests = &screenRequests;
    _presenter = &presenter;
    _ttsService = &ttsService;
    _uiVisibility = &uiVisibility;
}

void TvScreenController::OnStarted() {
    _view->ExitClicked.Subscribe(*this, [this] { CancelActiveRun(); });
    DrainRequests(*_screenRequests,
                  [this](TvScreenRequest request) { _activeRun = RunScreen(std::move(request), _activeRun, ++_requestVersion); });
}

void TvScreenController::CancelActiveRun() {
    if (!_runCancellation) return;
    _runCancellation->Cancel();
    _ttsService->Stop();
}

// It never fails, or every later run would fail with it.
Task<> TvScreenController::RunScreen(TvScreenRequest request, std::optional<Task<>> previousRun, int version) {
    CancelActiveRun();
    if (previousRun) co_await *std::exchange(previousRun, std::nullopt);
    if (version != _requestVersion || Ended().IsCancelled() || _activity.IsCancelled()) co_return;
    if (request.Stage && request.Stage->IsReady()) co_await LoggingFailure(Visit(std::move(request)), TvRunFailed);
}

Task<> TvScreenController::Visit(TvScreenRequest request) {
    const auto stage = request.Stage;
    const CancelSource visit({_activity, Ended(), stage->DisabledToken()});
    _runCancellation = CancelSource({CancelToken(visit)});
    const bool worldVisible = _uiVisibility->IsVisible(UiElement::WorldInteraction);
    const bool poiVisible = _uiVisibility->IsVisible(UiElement::PoiMarkers);
    _started->Publish({});

    co_await LoggingFailure(Watch(std::move(request), *_runCancellation), TvRunFailed);
    co_await LoggingFailure(Leave(stage, visit), TvRunFailed);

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
