#pragma once
#include "Audio/AudioAssets.h"
#include "Gems/GemSignals.h"
#include "Interaction/IInteractionBehaviour.h"
#include "Messaging/MessageChannel.h"
#include "Pooling/IPoolable.h"
#include "Scene/SceneObject.h"
#include "Scene/Template.h"
#include "Tweens/Tween.h"

class Animator;
class CameraImpulseSource;
class Collider;
class IPrefabPool;
class ISfxManager;

// A gem box, beside its animator and collider. Held, it strains; let go, it breaks open. That animation calls
// "SpawnBurstVfx", "SpawnReward" and, in its last frame, "HandleOpenComplete", after which the pieces shrink away.
class RewardBoxBehaviour final : public Component, public IPressInteractionBehaviour, public IPoolable {
public:
    void Construct(ISfxManager& sfxManager, IPrefabPool& pool, IPublisher<GemBoxAcquiredSignal>& gemBoxAcquired, Scope& scope);

    void BindBoxData(const GemBoxEntry& entry);
    // Nothing of it is left to see. Going back to the pool drops the subscribers.
    Event<Ref<RewardBoxBehaviour>> ReadyToRelease;

    void OnPressDown() override;
    void OnPressUp() override;
    void OnPressCancel() override;

    void OnGetFromPool() override;
    void OnReturnToPool() override;

protected:
    void OnCreated() override;
    void OnDestroyed() override;
    void OnSceneMessage(std::string_view method, const std::string& text) override;

private:
    // An object with a renderer, as it is in the closed box.
    struct PieceState {
        Ref<SceneObject> Object, Parent;
        Vector3 LocalPosition;
        Quaternion LocalRotation;
        Vector3 LocalScale;
        bool Active;
        Tween Fade{};
    };

    void SpawnBurstVfx();
    void SpawnReward();
    Vector3 PickLandingSpot(int gemIndex) const;
    bool IsClear(const Vector3& spot) const;
    void HandleOpenComplete();
    Tween FadeOut(SceneObject& piece);

    std::string _openTrigger = "Open", _releaseTrigger = "Release", _cancelTrigger = "Cancel";
    Asset<SfxAsset> _breakOpenSfx;
    Asset<Template> _gemPrefab;
    float _scatterMinRadius = 1.5f, _scatterMaxRadius = 3;
    float _baseArcHeight = 2;  // of a flight to the largest radius
    float _flightDuration = 0.6f, _spawnStagger = 0.05f;
    float _gemLandingHeight = 0.3f;     // above the box's origin
    float _gemLandingClearance = 0.4f;  // the free radius that a landing spot needs
    int _gemLandingAttempts = 8;
    Asset<Template> _burstVfxPrefab;
    Ref<CameraImpulseSource> _impulseSource;
    float _shakeHorizontalWobble = 0.25f;
    float _pieceLingerDelay = 1, _pieceFadeDuration = 1;

    ISfxManager* _sfxManager = nullptr;
    IPrefabPool* _pool = nullptr;
    IPublisher<GemBoxAcquiredSignal>* _gemBoxAcquired = nullptr;
    Scope* _scope = nullptr;
    Ref<Animator> _animator;
    Ref<Collider> _collider;
    std::vector<PieceState> _pieces;
    int _remainingPieceFades = 0;
    bool _isHeld = false, _isExploding = false;
    int _gems = 0;
    std::string _gemBoxId;

    using Self = RewardBoxBehaviour;

public:
    using Serialised =
        Members<Self, &Self::_openTrigger, &Self::_releaseTrigger, &Self::_cancelTrigger, &Self::_breakOpenSfx, &Self::_gemPrefab,
                &Self::_scatterMinRadius, &Self::_scatterMaxRadius, &Self::_baseArcHeight, &Self::_flightDuration,
                &Self::_spawnStagger, &Self::_gemLandingHeight, &Self::_gemLandingClearance, &Self::_gemLandingAttempts,
                &Self::_burstVfxPrefab, &Self::_impulseSource, &Self::_shakeHorizontalWobble, &Self::_pieceLingerDelay,
                &Self::_pieceFadeDuration>;
};
