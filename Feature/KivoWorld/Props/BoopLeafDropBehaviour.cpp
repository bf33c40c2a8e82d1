/*
 * Takes leaves from the pool and flies each through a chain of tweens: Pop, Fall, Fade, then back
 * to the pool. Each stage starts the next from its completion callback. The running tween is
 * tracked on the leaf, so that taking the leaf back cancels whichever stage it is in. Place sets
 * position and rotation during the first two stages, while the scale is set apart from it.
 * Construct must have run before the first interaction.
 */
#include "Props/BoopLeafDropBehaviour.h"

#include "Camera/ICameraController.h"
#include "Display/Camera.h"
#include "Foundation/KivoWorldLog.h"
#include "Maths/Random.h"
#include "Props/BoopLeaf.h"
#include "Scene/SceneObject.h"
#include "Tweens/Tweens.h"

#include <numbers>

namespace {

constexpr float HalfTurn = std::numbers::pi_v<float>;
constexpr float ShortestFall = 0.1f;

Vector3 InLevelDisc() {
    const Vector2 point = Random::Shared().InDisc();
    return {point.x, 0, point.y};
}

}  // namespace

void BoopLeafDropBehaviour::Construct(ICameraController& cameraController, IPrefabPool& prefabPool, Tweens& tweens) {
    _cameraController = &cameraController;
    _prefabPool = &prefabPool;
    _tweens = &tweens;
}

void BoopLeafDropBehaviour::OnInteract() {
    if (!_leafPrefab) return KivoWorldLog.Error(Object().Name + " has a BoopLeafDropBehaviour with no leaf prefab");
    const Vector3 origin = (_spawnOrigin ? _spawnOrigin->GetTransform() : GetTransform()).Position();
    const int count = Random::Shared().Between(_minLeaves, _maxLeaves);
    // By default leaf i waits 0.1 + 0.08 x i seconds, so the third one starts at 0.26.
    for (int i = 0; i < count; ++i) SpawnLeaf(origin, _startDelay + _spawnStagger * float(i));
}

void BoopLeafDropBehaviour::SpawnLeaf(const Vector3& origin, float delay) {
    Flight flight;
    flight.Start = origin + InLevelDisc() * _spawnRadius + Axis::Up * _spawnHeight;
    // Normalised, so that the leaves burst equally far sideways, each in its own direction.
    flight.PopEnd = flight.Start + Normalized(InLevelDisc()) * _burstDistance;
    flight.TumbleAxis = Random::Shared().Direction();
    flight.StartRotation = Random::Shared().Rotation();
    flight.Leaf = _prefabPool->Get(_leafPrefab, flight.Start, flight.StartRotation).Find<BoopLeaf>();
    // Hidden at zero scale until the pop makes it grow.
    flight.Leaf->GetTransform().SetLocalScale(Vector3(0));
    Pop(flight, delay);
}

void BoopLeafDropBehaviour::Pop(const Flight& flight, float delay) {
    const auto show = [this, flight](float t) {
        // The sine adds an arc that is highest at t = 0.5 and 0 at both ends, so the pop finishes
        // at PopEnd, where the fall takes over.
        Place(flight, Mix(flight.Start, flight.PopEnd, t) + Axis::Up * (std::sin(HalfTurn * t) * _burstUpHeight),
              _burstDuration * t);
        flight.Leaf->GetTransform().SetLocalScale(flight.Leaf->BaseScale() * t);
    };
    const Tween pop = _tweens->Play(*this, 0.0f, 1.0f, _burstDuration, show, Ease::OutQuad).SetDelay(delay);
    flight.Leaf->Track(pop.OnComplete([this, flight] { Fall(flight); }));
}

void BoopLeafDropBehaviour::Fall(const Flight& flight) {
    const Vector3 sway = Normalized(InLevelDisc()) * _swayAmplitude;
    // A random phase keeps the leaves from swaying in step.
    const float phase = Random::Shared().Part() * 2 * HalfTurn;
    // By default between 1.2 and 2 seconds. The floor keeps a jitter larger than the duration from
    // giving zero or less.
    const float seconds =
        std::max(_fallDuration + Random::Shared().Between(-_fallDurationJitter, _fallDurationJitter), ShortestFall);
    const auto show = [=, this](float t) {
        const Vector3 sideways = sway * std::sin(phase + _swayCycles * t * 2 * HalfTurn);
        // The time runs on from the pop, so the tumble doesn't jump between stages: after a burst
        // of 0.35 s, halfway through a fall of 1.6 s is 1.15 s.
        Place(flight, flight.PopEnd + sideways - Axis::Up * (_fallDistance * t), _burstDuration + seconds * t);
    };
    flight.Leaf->Track(_tweens->Play(*this, 0.0f, 1.0f, seconds, show).OnComplete([this, flight] { Fade(flight); }));
}

// Only the scale changes here; the leaf stays where the fall left it.
void BoopLeafDropBehaviour::Fade(const Flight& flight) {
    const Ref<BoopLeaf> leaf = flight.Leaf;
    const auto show = [leaf](const Vector3& scale) { leaf->GetTransform().SetLocalScale(scale); };
    const Tween fade = _tweens->Play(*this, leaf->BaseScale(), Vector3(0), _fadeDuration, show, Ease::InQuad);
    leaf->Track(fade.OnComplete([this, leaf] { _prefabPool->Release(&leaf->Object()); }));
}

void BoopLeafDropBehaviour::Place(const Flight& flight, const Vector3& position, float secondsFlown) const {
    Transform& leaf = flight.Leaf->GetTransform();
    leaf.SetPosition(position);

    // At 180 degrees per second, a burst of 0.35 s turns the leaf by 63 degrees.
    const float degrees = secondsFlown * _tumbleDegreesPerSecond;
    const Camera* camera = _faceCamera ? _cameraController->RenderCamera() : nullptr;
    if (!camera) return leaf.SetRotation(flight.StartRotation * AngleAxis(degrees, flight.TumbleAxis));
    // Facing the camera leaves only the roll free. The start rotation gives each leaf its own
    // angle, and the sign of the axis's z makes some turn one way and some the other.
    const float roll = ToEuler(flight.StartRotation).z + (flight.TumbleAxis.z >= 0 ? degrees : -degrees);
    leaf.SetRotation(camera->GetTransform().Rotation() * AngleAxis(roll, Axis::Forward));
}
