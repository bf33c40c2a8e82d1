#pragma once
#include "Pooling/IPoolable.h"
#include "Scene/Component.h"

class ICameraController;

// Fades the marker on its object out for the length of a close-up, in which it would cover a shop's sign or somebody's face.
// A marker that appears during a close-up stays: that is the last step of its building's reveal.
class CloseUpFade final : public Component, public IPoolable, public ILateUpdate {
public:
    void Construct(const ICameraController& cameras) { _cameras = &cameras; }

    void OnGetFromPool() override { _wasInOverview = false; }
    void OnReturnToPool() override { SetFaded(false); }
    void LateUpdate() override;

private:
    void SetFaded(bool isFaded);

    const ICameraController* _cameras = nullptr;
    bool _wasInOverview = false;
};
