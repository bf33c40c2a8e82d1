/*
 * A motion that changes only the target's scale, by a height curve and a strength.
 */
#pragma once
#include "Props/AbstractBoopMotion.h"

// Squashes and stretches where it stands.
class BoopBehaviour final : public AbstractBoopMotion {
public:
    BoopBehaviour() : AbstractBoopMotion(0.45f) {}

    float Strength() const { return _strength; }
    // Each Apply reads it, so a change also shows in a motion that is already running.
    void SetStrength(float strength) { _strength = strength; }

protected:
    void Apply(Transform& target, float t) const override;
    void Restore(Transform& target) const override;

private:
    // At 0.12 of the motion the height is 0.72, and keeping the volume makes the width about 1.18.
    // Both ends are 1, so the motion finishes at the base scale.
    Curve _squashCurve{{{0, 1}, {0.12f, 0.72f}, {0.4f, 1.18f}, {0.7f, 0.94f}, {1, 1}}};  // the height
    float _strength = 1;

public:
    using Serialised = Extends<BoopBehaviour, AbstractBoopMotion, &BoopBehaviour::_squashCurve, &BoopBehaviour::_strength>;
};
