/*
 * Lets a pin follow the finger smoothly, takes a tilt from the pin's sideways speed, and hangs the
 * piece's foot one pin height from the pin.
 */
#include "Board/PieceDrag.h"

#include "Items/ChessPiece.h"
#include "Maths/Smoothing.h"

#include <algorithm>
#include <cmath>

// PinHeight() reads _piece and _settings, so both must stay declared before _pin.
PieceDrag::PieceDrag(ChessPiece& piece, const Vector3& pressed, const PieceDragSettings& settings)
    : _piece(&piece),
      _settings(&settings),
      _pin(piece.GetTransform().Position() + Vector3(0, PinHeight(), 0)),
      _grabOffset(Vector2(_pin - pressed), 0) {}

float PieceDrag::PinHeight() const { return _piece->VisualHeight() * _settings->PinHeight; }

void PieceDrag::Move(const Vector3& finger, float seconds) {
    _pin = SmoothDamp(_pin, Vector3(Vector2(finger), 0) + _grabOffset, _velocity, _settings->SmoothTime, seconds);
    // With MaxTilt 15, a speed of 0.4 gives -6 degrees; from a speed of 1 on, the clamp holds it
    // at -15.
    const float tilt = std::clamp(-_velocity.x * _settings->MaxTilt, -_settings->MaxTilt, _settings->MaxTilt);
    _tilt = Mix(_tilt, tilt, ApproachPart(1 / _settings->TiltSmoothTime, seconds));

    const float angle = glm::radians(_tilt);
    _piece->SetGroundPosition(_pin + Vector3(std::sin(angle), -std::cos(angle), 0) * PinHeight());
    _piece->GetTransform().SetRotation(Euler({0, 0, _tilt}));
}
