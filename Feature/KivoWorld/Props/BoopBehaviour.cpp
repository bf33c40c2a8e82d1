/*
 * Scales the target by the height curve and leaves its position and rotation alone.
 */
#include "Props/BoopBehaviour.h"

#include "Maths/Numbers.h"
#include "Scene/Transform.h"

void BoopBehaviour::Apply(Transform& target, float t) const {
    // Strength 0 keeps the height at 1, and 0.5 turns a curve value of 0.72 into 0.86.
    target.SetLocalScale(Squashed(Mix(1, _squashCurve.At(t), _strength)));
}

void BoopBehaviour::Restore(Transform& target) const { target.SetLocalScale(_baseScale); }
