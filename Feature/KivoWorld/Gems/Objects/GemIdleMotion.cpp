/*
 * Makes a resting gem turn and hover, and leaves its position to the scatter movement during a
 * flight.
 */
#include "Gems/Objects/GemIdleMotion.h"

#include "Gems/Objects/GemScatterMovement.h"
#include "Maths/Random.h"
#include "Runtime/Engine.h"

#include <numbers>

void GemIdleMotion::OnCreated() {
    _scatter = Object().Find<GemScatterMovement>();
    _phase = Random::Shared().Part() * 2 * std::numbers::pi_v<float>;
}

void GemIdleMotion::Update() {
    // Forgetting the height in flight makes the next hover start from where the gem lands.
    if (_scatter->IsScattering()) return _baseY.reset();
    const Clocks& clocks = GetEngine().Get<Clocks>();
    Transform& place = GetTransform();
    Vector3 position = place.Position();
    if (!_baseY) _baseY = position.y;
    // Computed from the base height each time, so errors don't add up. A base of 0.3 and an
    // amplitude of 0.1 keep it between 0.2 and 0.4.
    position.y = *_baseY + _hoverAmplitude * float(std::sin(clocks.Game() * _hoverFrequency + _phase));
    place.SetPosition(position);
    place.SetRotation(AngleAxis(_rotateSpeed * float(clocks.Delta()), Axis::Up) * place.Rotation());
}
