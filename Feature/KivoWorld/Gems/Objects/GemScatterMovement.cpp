/*
 * Flies a gem along a curve from its box to its landing spot, with the collider off from the start
 * of the delay until it lands.
 */
#include "Gems/Objects/GemScatterMovement.h"

#include "Physics/Collider.h"
#include "Runtime/Engine.h"

void GemScatterMovement::StartScatter(const Vector3& start, const Vector3& end, float duration, float delay, float baseArcHeight,
                                      float maxRadius) {
    _start = start;
    _end = end;
    _duration = duration;
    _startTime = GetEngine().Get<Clocks>().Game() + delay;

    const float reach = std::hypot(end.x - start.x, end.z - start.z);
    _peak = Mix(start, end, 0.5f);
    // With a base height of 2 and a largest radius of 3, a reach of 1.5 puts this point 1 above
    // the higher end. The curve bends towards it without touching it.
    _peak.y = std::max(start.y, end.y) + (maxRadius > 0 ? baseArcHeight * reach / maxRadius : baseArcHeight);

    SetScattering(true);
    GetTransform().SetPosition(start);
}

void GemScatterMovement::Update() {
    if (!_isScattering) return;
    const auto elapsed = float(GetEngine().Get<Clocks>().Game() - _startTime);
    if (elapsed < 0) return;
    // This also catches a duration of 0, for which smoothstep would have no range to work with.
    if (elapsed >= _duration) {
        GetTransform().SetPosition(_end);
        return SetScattering(false);
    }
    // Slow at both ends: a quarter of the way through the time, s is about 0.156.
    const float s = glm::smoothstep(0.0f, _duration, elapsed);
    GetTransform().SetPosition(Mix(Mix(_start, _peak, s), Mix(_peak, _end, s), s));
}

void GemScatterMovement::SetScattering(bool isScattering) {
    _isScattering = isScattering;
    if (_collider) _collider->SetEnabled(!isScattering);
}
