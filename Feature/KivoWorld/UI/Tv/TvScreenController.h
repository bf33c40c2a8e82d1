#pragma once
#include "Records/Members.h"
#include "Tv/TvScreenRequest.h"
#include "UI/AbstractScreenController.h"

class ITtsService;
class ITvScreenPresenter;
class IUiVisibilityCoordinator;
class TvScreenView;

// Turns a request to watch a TV into a visit: the camera moves in, the programme plays, and the camera returns. Of the requests
// that come during a visit, only the last is served.
class TvScreenController final : public AbstractScreenController {
public:
    TvScreenController() : AbstractScreenController("TV screen", Waiting::AreDropped) {}
    void Construct(ConstructBase<AbstractScreenController>, ITvScreenRequestQueue& screenRequests, ITvScreenPresenter& presenter,
                   ITtsService& ttsService, IUiVisibilityCoordinator& uiVisibility);

protected:
    void OnStarted() override;

private:
    Task<> VisitAsync(TvScreenRequest request, CancelToken token);
    Task<> WatchAsync(TvScreenRequest request, CancelToken token);
    Task<> LeaveAsync(Ref<TvScreenStage> stage, CancelToken token);
    void ShowWorld(bool interaction, bool markers);

    Ref<TvScreenView> _view;

    ITvScreenRequestQueue* _screenRequests = nullptr;
    ITvScreenPresenter* _presenter = nullptr;
    ITtsService* _ttsService = nullptr;
    IUiVisibilityCoordinator* _uiVisibility = nullptr;

public:
    using Serialised = Members<TvScreenController, &TvScreenController::_view>;
};
