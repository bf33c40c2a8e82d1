#pragma once
#include "Bulletin/BulletinScreenPresenter.h"
#include "Bulletin/BulletinScreenRequest.h"
#include "Records/Members.h"
#include "UI/Reading/AbstractPageScreenController.h"

// Opens the bulletin screen when a board asks for it.
class BulletinScreenController final : public AbstractPageScreenController {
public:
    BulletinScreenController() : AbstractPageScreenController("Bulletin") {}
    void Construct(ConstructBase<AbstractScreenController>, IBulletinScreenRequestQueue& screenRequests,
                   IBulletinScreenPresenter& presenter) {
        _screenRequests = &screenRequests;
        _presenter = &presenter;
    }

protected:
    void OnStarted() override {
        DrainRequests(*_screenRequests, [this](const BulletinScreenRequest& request) { Open(request.BulletinKey); });
    }
    Task<> PresentAsync(std::string key, CancelToken token) override { return _presenter->RunAsync(_view, key, token); }

private:
    Ref<IBulletinScreenView> _view;
    IBulletinScreenRequestQueue* _screenRequests = nullptr;
    IBulletinScreenPresenter* _presenter = nullptr;

public:
    using Serialised = Members<BulletinScreenController, &BulletinScreenController::_view>;
};
