#pragma once
#include "Loop/Clocks.h"
#include "Records/Members.h"
#include "Scene/Component.h"
#include "Scene/SceneObject.h"

// Turns its object steadily: the sails of the windmill, a ring of gulls.
class Spinner final : public Component, public IUpdate {
public:
    void Construct(const Clocks& clocks) { _clocks = &clocks; }

    void Update() override { GetTransform().SetLocalRotation(AngleAxis(Angle(), _axis)); }

private:
    float Angle() const { return float(std::fmod(_clocks->Game() * _degreesPerSecond, 360.0)); }

    Vector3 _axis = Axis::Up;
    float _degreesPerSecond = 20;
    const Clocks* _clocks = nullptr;

public:
    using Serialised = Members<Spinner, &Spinner::_axis, &Spinner::_degreesPerSecond>;
};
