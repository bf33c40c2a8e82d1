/*
 * Serves requests for a TV one visit at a time. A visit hides the world's controls, waits for the
 * view's layout, moves the camera in and runs the presenter, then leaves again. Two tokens keep
 * these apart: one ends the programme, the other the visit with its return. Clean-up hangs on
 * scope guards, so it also happens when a step fails.
 */
#include "UI/Tv/TvScreenController.h"

#include "Audio/Voices/ITtsService.h"
#include "Foundation/TaskFailures.h"
#include "Tasks/Finally.h"
#include "Tv/TvScreenStage.h"
#include "UI/Guidance/IUiVisibilityCoordinator.h"
#include "UI/Tv/TvScreenView.h"

void TvScreenController::Construct(ConstructBase<AbstractScreenController>, ITvScreenRequestQueue& screenRequests,
                                   ITvScreenPresenter& presenter, ITtsService& ttsService,
                                   IUiVisibilityCoordinator& uiVisibility) {
    _screenRequests = &screenRequests;
    _presenter = &presenter;
    _ttsService = &ttsService;
    _uiVisibility = &uiVisibility;
}

void TvScreenController::OnStarted() {
    _view->ExitClicked.Subscribe(*this, [this] { Close(); });
    Serve(*_screenRequests, [this](const TvScreenRequest& request) -> ScreenRun {
        return {.Show = [this, request](CancelToken token) { return VisitAsync(request, std::move(token)); },
                .MayOpen = [stage = request.Stage] { return stage && stage->IsReady(); }};
    });
}

// The token ends the programme, but lets the camera return.
Task<> TvScreenController::VisitAsync(TvScreenRequest request, CancelToken token) {
    const auto stage = request.Stage;
    // Cancelled with the activity, this component or the stage, when there is no point in moving
    // the camera back.
    const CancelSource visit({_activity, Ended(), stage->DisabledToken()});
    // Silences speech at the moment of cancellation, without waiting for the presenter to wind
    // down.
    const CancelCallback silence(token, [this] { _ttsService->Stop(); });
    // Read before WatchAsync hides both, so that the visit restores what it found rather than
    // switching everything on.
    const bool worldVisible = _uiVisibility->IsVisible(UiElement::WorldInteraction);
    const bool poiVisible = _uiVisibility->IsVisible(UiElement::PoiMarkers);
    const Finally showWorld([=, this] { ShowWorld(worldVisible, poiVisible); });
    const Finally endVisit([this] {
        if (_view) _view->EndVisit();
    });
    // Guards run in reverse order: the stage is released first, then the view ends its visit, and
    // the world's controls come back last.
    const Finally release([stage] {
        if (stage) stage->Release();
    });

    // A failure is logged here and goes no further, so the camera still returns. Either token
    // stops the programme.
    co_await LoggingFailure(WatchAsync(std::move(request), CancelSource({token, visit})), _failureMessage);
    co_await LeaveAsync(stage, visit);
}

Task<> TvScreenController::WatchAsync(TvScreenRequest request, CancelToken token) {
    ShowWorld(false, false);
    // Displays the view, which has to be laid out before its frame can be measured on the next
    // line.
    _view->BeginVisit(request.Stage);
    const Rect frame = co_await _view->WaitForFrameAsync(token);
    co_await request.Stage->EnterAsync(frame, token);
    co_await _presenter->RunAsync(_view, request.TvKey, token);
}

Task<> TvScreenController::LeaveAsync(Ref<TvScreenStage> stage, CancelToken token) {
    _ttsService->Stop();
    // The content goes before the camera moves back, but the view itself stays displayed until
    // EndVisit.
    if (_view) _view->Hide();
    if (stage) co_await stage->ReturnAsync(token);
}

void TvScreenController::ShowWorld(bool interaction, bool markers) {
    _uiVisibility->SetVisible(UiElement::WorldInteraction, interaction);
    _uiVisibility->SetVisible(UiElement::PoiMarkers, markers);
}
