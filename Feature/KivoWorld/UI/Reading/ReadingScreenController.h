/*
 * Feeds requests for the reading screen to the presenter: OnStarted hands the queue to Serve with
 * a function that turns each request into a run on the view. Construct must come first, as it
 * supplies both the queue and the presenter.
 */
#pragma once
#include "Reading/ReadingScreenPresenter.h"
#include "Reading/ReadingScreenRequest.h"
#include "Records/Members.h"
#include "UI/AbstractScreenController.h"

// Opens the reading screen when a note, sign or letter asks for it.
class ReadingScreenController final : public AbstractScreenController {
public:
    ReadingScreenController() : AbstractScreenController("Reading screen", Waiting::Stay) {}
    void Construct(ConstructBase<AbstractScreenController>, IReadingScreenRequestQueue& screenRequests,
                   IReadingScreenPresenter& presenter) {
        _screenRequests = &screenRequests;
        _presenter = &presenter;
    }

protected:
    void OnStarted() override {
        Serve(*_screenRequests, [this](const ReadingScreenRequest& request) -> ScreenRun {
            // The key is copied into the run, which therefore does not depend on the request still
            // existing when it starts.
            return {[this, key = request.ReadingKey](CancelToken token) { return _presenter->RunAsync(_view, key, token); }};
        });
    }

private:
    Ref<IReadingScreenView> _view;
    IReadingScreenRequestQueue* _screenRequests = nullptr;
    IReadingScreenPresenter* _presenter = nullptr;

public:
    using Serialised = Members<ReadingScreenController, &ReadingScreenController::_view>;
};
