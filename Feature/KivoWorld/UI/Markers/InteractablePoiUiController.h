#pragma once
#include "UI/Markers/AbstractPoiUiController.h"
#include "UI/Markers/InteractablePoiView.h"
#include "UI/Markers/PoiSignals.h"

// The marker over something that can be used. A tap publishes its id, and the owner decides what follows.
class InteractablePoiUiController final : public AbstractPoiUiController {
public:
    void Construct(ConstructBase<AbstractPoiUiController>, IPublisher<PoiTappedSignal>& taps) { _taps = &taps; }

    void SetInteractableId(std::string id) { _interactableId = std::move(id); }
    void SetPoiDirection(PointingCardDirection direction) {
        static_cast<InteractablePoiView&>(View()).SetPoiDirection(direction);
    }

    // The next owner may not set a direction of its own.
    void OnReturnToPool() override {
        AbstractPoiUiController::OnReturnToPool();
        SetPoiDirection(PointingCardDirection::SOUTH);
    }

private:
    void OnTapped() override { _taps->Publish({_interactableId}); }

    IPublisher<PoiTappedSignal>* _taps = nullptr;
    std::string _interactableId;
};
