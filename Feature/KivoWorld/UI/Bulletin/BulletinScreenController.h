/*
 * Turns each bulletin request into a run of the presenter, and leaves queueing and signals to the
 * base class. The runs name no NpcKey and never call MarkCompleted, so they end with a canceled
 * signal.
 */
#pragma once
#include "Bulletin/BulletinScreenPresenter.h"
#include "Bulletin/BulletinScreenRequest.h"
#include "Records/Members.h"
#include "UI/AbstractScreenController.h"

// Opens the bulletin screen when a board asks for it.
class BulletinScreenController final : public AbstractScreenController {
public:
    // With Stay, closing the screen cancels only the shown board; requests that wait keep their
    // turn.
    BulletinScreenController() : AbstractScreenController("Bulletin screen", Waiting::Stay) {}
    void Construct(ConstructBase<AbstractScreenController>, IBulletinScreenRequestQueue& screenRequests,
                   IBulletinScreenPresenter& presenter) {
        _screenRequests = &screenRequests;
        _presenter = &presenter;
    }

protected:
    void OnStarted() override {
        Serve(*_screenRequests, [this](const BulletinScreenRequest& request) -> ScreenRun {
            // The key is copied, because the run starts later, when the request is gone.
            return {[this, key = request.BulletinKey](CancelToken token) { return _presenter->RunAsync(_view, key, token); }};
        });
    }

private:
    Ref<IBulletinScreenView> _view;
    IBulletinScreenRequestQueue* _screenRequests = nullptr;
    IBulletinScreenPresenter* _presenter = nullptr;

public:
    using Serialised = Members<BulletinScreenController, &BulletinScreenController::_view>;
};
