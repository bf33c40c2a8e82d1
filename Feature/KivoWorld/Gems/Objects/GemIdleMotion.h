#pragma once
#include "Records/Members.h"
#include "Scene/SceneObject.h"

class GemScatterMovement;

// A gem that isn't in flight turns, and hovers around the height where it came to rest.
class GemIdleMotion final : public Component, public IUpdate {
public:
    void Update() override;

protected:
    void OnCreated() override;

private:
    float _rotateSpeed = 60;  // degrees a second
    float _hoverAmplitude = 0.1f;
    float _hoverFrequency = 2;  // radians a second

    Ref<GemScatterMovement> _scatter;
    std::optional<float> _baseY;  // once it has landed
    float _phase = 0;

public:
    using Serialised =
        Members<GemIdleMotion, &GemIdleMotion::_rotateSpeed, &GemIdleMotion::_hoverAmplitude, &GemIdleMotion::_hoverFrequency>;
};
