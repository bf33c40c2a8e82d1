#pragma once
#include "Props/AbstractBoopMotion.h"

// Ducks, hops and rocks in the air. With a child as its target, a shadow on the ground stays where it is.
class BoopHopBehaviour final : public AbstractBoopMotion {
public:
    BoopHopBehaviour();

protected:
    void Apply(Transform& target, float t) const override;
    void Restore(Transform& target) const override;

private:
    float _hopHeight = 0.75f;
    float _rockDegrees = 4;
    Vector3 _rockAxis = Axis::Up;  // its own: y twists, z tips left and right
    Curve _squashCurve, _hopCurve, _rockCurve;

public:
    using Serialised = Extends<BoopHopBehaviour, AbstractBoopMotion, &BoopHopBehaviour::_hopHeight,
                               &BoopHopBehaviour::_rockDegrees, &BoopHopBehaviour::_rockAxis, &BoopHopBehaviour::_squashCurve,
                               &BoopHopBehaviour::_hopCurve, &BoopHopBehaviour::_rockCurve>;
};
