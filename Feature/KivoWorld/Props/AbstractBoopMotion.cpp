/*
 * Runs a tween from 0 to 1 whose value the subclass turns into a pose, relative to the one
 * captured at creation.
 */
#include "Props/AbstractBoopMotion.h"

#include "Runtime/Engine.h"
#include "Tweens/Tweens.h"

void AbstractBoopMotion::OnCreated() {
    if (!_target) _target = Object();
    const Transform& target = _target->GetTransform();
    _basePosition = target.LocalPosition();
    _baseRotation = target.LocalRotation();
    _baseScale = target.LocalScale();
}

void AbstractBoopMotion::Play(float delay) {
    if (!IsActive()) return;
    const auto show = [this](float t) {
        if (_target) Apply(_target->GetTransform(), t);
    };
    _motion.Cancel();
    _motion = GetEngine().Get<Tweens>().Play(*this, 0.0f, 1.0f, _duration, show).SetDelay(delay);
}

void AbstractBoopMotion::OnDisabled() {
    // Only an interrupted motion is put back; otherwise the target's pose is left alone.
    if (!_motion.IsAlive()) return;
    _motion.Cancel();
    if (_target) Restore(_target->GetTransform());
}

// Keeps width x width x height at 1: a height of 0.64 gives a width of 1 / 0.8 = 1.25. The floor
// of 0.01 caps the width at 10.
Vector3 AbstractBoopMotion::Squashed(float height) const {
    const float width = _preserveVolume ? 1 / std::sqrt(std::max(height, 0.01f)) : 1;
    return _baseScale * Vector3(width, height, width);
}
