/*
 * Runs a gem box from press to burst. Letting go starts the break animation, whose messages bring
 * the effects, the gems and finally the fading of the pieces. When the last piece is gone
 * ReadyToRelease is raised, and its subscriber can put the box back in the pool. _isHeld and
 * _isExploding guard the presses, while _pieces holds what is needed to rebuild the closed box.
 */
#include "Gems/Objects/RewardBoxBehaviour.h"

#include "Animation/Animator.h"
#include "Audio/ISfxManager.h"
#include "Cameras/CameraImpulseSource.h"
#include "Display/Renderer.h"
#include "Gems/Objects/GemPersistenceBehavior.h"
#include "Gems/Objects/GemScatterMovement.h"
#include "Maths/Random.h"
#include "Physics/Collider.h"
#include "Physics/Physics.h"
#include "Pooling/IPrefabPool.h"
#include "Runtime/Engine.h"
#include "Tweens/Tweens.h"

#include <numbers>

void RewardBoxBehaviour::Construct(ISfxManager& sfxManager, IPrefabPool& pool, IPublisher<GemBoxAcquiredSignal>& gemBoxAcquired,
                                   Scope& scope) {
    _sfxManager = &sfxManager;
    _pool = &pool;
    _gemBoxAcquired = &gemBoxAcquired;
    _scope = &scope;
}

void RewardBoxBehaviour::OnCreated() {
    _animator = Object().Find<Animator>();
    _collider = Object().Find<Collider>();
    for (const auto* renderer : Object().FindAllBelow<Renderer>()) {
        SceneObject& piece = renderer->Object();
        const Transform& place = piece.GetTransform();
        _pieces.push_back(
            {piece, piece.Parent(), place.LocalPosition(), place.LocalRotation(), place.LocalScale(), piece.IsActiveSelf()});
    }
}

// Pieces that were detached for their fade no longer belong to the box's hierarchy, so they have
// to be destroyed one by one.
void RewardBoxBehaviour::OnDestroyed() {
    for (const auto& piece : _pieces)
        if (piece.Object && !piece.Object->Parent()) piece.Object->Destroy();
}

void RewardBoxBehaviour::BindBoxData(const GemBoxEntry& entry) {
    _gemBoxId = entry.GemBoxId;
    _gems = entry.GemCount;
}

void RewardBoxBehaviour::OnPressDown() {
    // Once it is breaking open a box takes no more presses, until the pool resets it.
    if (_isHeld || _isExploding) return;
    _isHeld = true;
    _animator->SetTrigger(_openTrigger);
}

void RewardBoxBehaviour::OnPressUp() {
    if (!std::exchange(_isHeld, false)) return;
    _isExploding = true;
    _animator->SetTrigger(_releaseTrigger);
}

void RewardBoxBehaviour::OnPressCancel() {
    if (std::exchange(_isHeld, false)) _animator->SetTrigger(_cancelTrigger);
}

void RewardBoxBehaviour::OnGetFromPool() {
    _isHeld = _isExploding = false;
    // HandleOpenComplete turned the collider off at the end of the last use.
    _collider->SetEnabled(true);
    _animator->Rebind();
}

void RewardBoxBehaviour::OnReturnToPool() {
    _isHeld = _isExploding = false;
    _remainingPieceFades = 0;
    // The next user of this box subscribes anew, and the old handler must not run for it.
    ReadyToRelease.Clear();
    for (const auto& piece : _pieces) {
        // The fade is stopped before the pose is restored, or it would go on shrinking the piece.
        // The parent comes next, because the stored pose is relative to it.
        piece.Fade.Cancel();
        if (!piece.Object) continue;
        if (piece.Object->Parent() != piece.Parent.Lock().get()) piece.Object->SetParent(piece.Parent.Lock().get());
        piece.Object->GetTransform().SetLocalPose(piece.LocalPosition, piece.LocalRotation, piece.LocalScale);
        piece.Object->SetActive(piece.Active);
    }
}

// The names must match those that the animation sends. Other messages are ignored.
void RewardBoxBehaviour::OnSceneMessage(std::string_view method, const std::string&) {
    if (method == "SpawnBurstVfx") SpawnBurstVfx();
    if (method == "SpawnReward") SpawnReward();
    if (method == "HandleOpenComplete") HandleOpenComplete();
}

void RewardBoxBehaviour::SpawnBurstVfx() {
    _sfxManager->Play(_breakOpenSfx);
    if (_impulseSource) {
        Vector3 velocity = _impulseSource->DefaultVelocity();
        velocity.x += Random::Shared().Between(-_shakeHorizontalWobble, _shakeHorizontalWobble);
        velocity.z += Random::Shared().Between(-_shakeHorizontalWobble, _shakeHorizontalWobble);
        _impulseSource->GenerateImpulse(velocity);
    }
    if (_burstVfxPrefab) _pool->Get(_burstVfxPrefab, GetTransform().Position(), NoRotation);
}

void RewardBoxBehaviour::SpawnReward() {
    // Without a gem prefab the box isn't reported as acquired either.
    if (!_gemPrefab) return;
    if (!_gemBoxId.empty()) _gemBoxAcquired->Publish({_gemBoxId});
    const Vector3 start = GetTransform().Position();
    for (int i = 0; i < _gems; ++i) {
        SceneObject& gem = _pool->GetInjected(_gemPrefab, start, *_scope);
        auto* flight = gem.Find<GemScatterMovement>();
        if (!flight) {
            _pool->Release(&gem);
            continue;
        }
        const Vector3 landing = PickLandingSpot(i);
        if (auto* persistence = gem.Find<GemPersistenceBehavior>()) {
            persistence->SetAssociatedGemBoxId(_gemBoxId);
            // The landing spot is set before the flight begins, so a gem that is pooled in mid-air
            // is remembered where it would have landed.
            persistence->SetRestingPlace(landing);
        }
        // Gem 0 leaves at once and gem 10 half a second later, at a stagger of 0.05.
        flight->StartScatter(start, landing, _flightDuration, _spawnStagger * float(i), _baseArcHeight, _scatterMaxRadius);
    }
}

// Each gem has its share of the circle. If something stands there, it tries anywhere.
Vector3 RewardBoxBehaviour::PickLandingSpot(int gemIndex) const {
    constexpr float pi = std::numbers::pi_v<float>;
    const Vector3 centre = GetTransform().Position();
    Vector3 spot = centre;
    for (int attempt = 0; attempt < _gemLandingAttempts; ++attempt) {
        // Of 4 gems, gem 1 first aims at a quarter turn, about 1.57 radians, give or take 0.4.
        // Later attempts vary by half a turn either way, which covers the whole circle. If every
        // attempt is blocked, the last spot is used anyway.
        const float jitter = attempt == 0 ? 0.4f : pi;
        const float angle = float(gemIndex) / float(_gems) * 2 * pi + Random::Shared().Between(-jitter, jitter);
        const float radius = Random::Shared().Between(_scatterMinRadius, _scatterMaxRadius);
        spot = centre + Vector3(std::cos(angle) * radius, _gemLandingHeight, std::sin(angle) * radius);
        if (IsClear(spot)) break;
    }
    return spot;
}

bool RewardBoxBehaviour::IsClear(const Vector3& spot) const {
    std::array<Collider*, 8> buffer{};
    const auto near = GetEngine().Get<Physics>().OverlapSphere(spot, _gemLandingClearance, buffer, {.WithTriggers = false});
    // Whatever ends at or below the spot doesn't block it. A floor level with the box's origin is
    // touched by the sphere, which reaches from 0.7 down to -0.1, but its top at 0 is below the
    // spot at 0.3.
    return std::ranges::all_of(near, [&](const Collider* collider) { return collider->WorldBounds().Max.y <= spot.y; });
}

void RewardBoxBehaviour::HandleOpenComplete() {
    // A repeated message must not start the fades again while they run.
    if (_remainingPieceFades > 0) return;
    _collider->SetEnabled(false);
    for (auto& piece : _pieces) {
        if (!piece.Object || !piece.Object->IsActive()) continue;
        ++_remainingPieceFades;
        piece.Fade = FadeOut(*piece.Object);
    }
    // With no visible piece there is no fade to wait for, so the box is ready at once.
    if (_remainingPieceFades == 0) ReadyToRelease.Raise(*this);
}

Tween RewardBoxBehaviour::FadeOut(SceneObject& object) {
    // The scale is read after this, so the shrinking starts from the piece's scale without a
    // parent.
    object.SetParent(nullptr);
    const Ref piece(object);
    const auto shrink = [piece](const Vector3& scale) {
        if (piece) piece->GetTransform().SetLocalScale(scale);
    };
    auto& tweens = GetEngine().Get<Tweens>();
    // By default a piece lies still for 1 second and then shrinks for 1 second. The easing starts
    // slowly: halfway through, the piece still has three quarters of its scale.
    return tweens.Play(*this, object.GetTransform().LocalScale(), Vector3(0), _pieceFadeDuration, shrink, Ease::InQuad)
        .SetDelay(_pieceLingerDelay)
        .OnComplete([this, piece] {
            if (piece) piece->SetActive(false);
            // Each fade counts down once, so only the last to finish announces the box.
            if (--_remainingPieceFades == 0) ReadyToRelease.Raise(*this);
        });
}
