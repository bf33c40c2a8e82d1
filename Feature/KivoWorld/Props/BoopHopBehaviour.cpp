/*
 * Plays three curves over one motion: squash for the scale, hop for the lift and rock for the
 * turn.
 */
#include "Props/BoopHopBehaviour.h"

#include "Scene/Transform.h"

BoopHopBehaviour::BoopHopBehaviour() : AbstractBoopMotion(1) {
    constexpr float step = std::numeric_limits<float>::infinity();
    _squashCurve.Keys = {{0, 1, -3.79f, -3.79f},
                         {0.106f, 0.666f, -0.039f, -0.039f, 0.333f, 0.704f},
                         {0.279f, 1.212f, 0.199f, 0.199f, 0.333f, 1},
                         {0.476f, 1},
                         {1, 1}};
    // The lift is still 0 at 0.091, while the squash is already under way. It peaks at 0.174,
    // lands at 0.395, and a second hop of 0.158 of the height ends at 0.563.
    _hopCurve.Keys = {{0, 0},
                      {0.091f, 0},
                      {0.174f, 1, 0.421f, 0.421f, 0.333f, 1},
                      {0.395f, 0, -2.987f, 3.658f},
                      {0.465f, 0.158f, -0.111f, 0.165f, 0.333f, 0.896f},
                      {0.563f, 0, -1.878f, 0.031f},
                      {1, 0}};
    // Rocking shares the timing of the first hop and is back at 0 when that lands.
    _rockCurve.Keys = {
        {0, 0}, {0.091f, 0}, {0.174f, 1, 0.421f, 0.421f, 0.333f, 1}, {0.395f, 0, -2.987f, -0.073f}, {1, 0, step, step}};
}

void BoopHopBehaviour::Apply(Transform& target, float t) const {
    // Built from the stored base pose, so frames don't add up. The turn is multiplied on the
    // right, which makes the axis the object's own.
    target.SetLocalPose(_basePosition + Axis::Up * (_hopCurve.At(t) * _hopHeight),
                        _baseRotation * AngleAxis(_rockCurve.At(t) * _rockDegrees, _rockAxis), Squashed(_squashCurve.At(t)));
}

void BoopHopBehaviour::Restore(Transform& target) const { target.SetLocalPose(_basePosition, _baseRotation, _baseScale); }
