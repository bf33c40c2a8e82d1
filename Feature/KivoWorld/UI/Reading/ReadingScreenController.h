#pragma once
#include "Reading/ReadingScreenPresenter.h"
#include "Reading/ReadingScreenRequest.h"
#include "Records/Members.h"
#include "UI/Reading/AbstractPageScreenController.h"

// Opens the reading screen when a note, sign or letter asks for it.
class ReadingScreenController final : public AbstractPageScreenController {
public:
    ReadingScreenController() : AbstractPageScreenController("Reading") {}
    void Construct(ConstructBase<AbstractScreenController>, IReadingScreenRequestQueue& screenRequests,
                   IReadingScreenPresenter& presenter) {
        _screenRequests = &screenRequests;
        _presenter = &presenter;
    }

protected:
    void OnStarted() override {
        DrainRequests(*_screenRequests, [this](const ReadingScreenRequest& request) { Open(request.ReadingKey); });
    }
    Task<> PresentAsync(std::string key, CancelToken token) override { return _presenter->RunAsync(_view, key, token); }

private:
    Ref<IReadingScreenView> _view;
    IReadingScreenRequestQueue* _screenRequests = nullptr;
    IReadingScreenPresenter* _presenter = nullptr;

public:
    using Serialised = Members<ReadingScreenController, &ReadingScreenController::_view>;
};
