/*
 * Declares the tappable part of a gem, which relies on its sibling components: one knows the gem's
 * box, another moves it while idle. A press is tracked by _isHeld, and the pose to return to is
 * kept in _baseScale and _restPosition.
 */
#pragma once
#include "Audio/AudioAssets.h"
#include "Gems/GemSignals.h"
#include "Interaction/IInteractionBehaviour.h"
#include "Messaging/MessageChannel.h"
#include "Pooling/IPoolable.h"
#include "Scene/SceneObject.h"
#include "Scene/Template.h"

class GemIdleMotion;
class GemPersistenceBehavior;
class IGemCollectStreak;
class IPrefabPool;
class ISfxManager;
class MeshRenderer;

// A gem squashes under the finger, and is collected when that lifts.
class CollectGemBehaviour final : public Component, public IPressInteractionBehaviour, public IPoolable, public ITapPriority {
public:
    void Construct(ISfxManager& sfxManager, IPublisher<GemsAcquiredSignal>& gemsAcquired, IPrefabPool& pool,
                   IGemCollectStreak& collectStreak);

    void OnPressDown() override;
    void OnPressUp() override;
    void OnPressCancel() override;

    void OnGetFromPool() override {}
    // A gem can be taken away while a finger is on it. Without this it would come back squashed
    // and motionless.
    void OnReturnToPool() override { OnPressCancel(); }

protected:
    void OnCreated() override;

private:
    std::vector<Asset<SfxAsset>> _collectSfxSteps;  // rising; at least one
    // A gem picked up 2 seconds after the last one chimes a step higher, and one after 3 seconds
    // starts again at the first.
    float _streakResetSeconds = 2.5f;
    Ref<GemPersistenceBehavior> _gemPersistenceBehavior;
    Ref<GemIdleMotion> _idleMotion;
    // Needed only for the bounds of its mesh.
    Ref<MeshRenderer> _meshFilter;
    Asset<Template> _burstVfxPrefab;
    // Must be above 0, since the width is derived from its inverse square root.
    float _heldHeight = 0.43f;  // a factor

    ISfxManager* _sfxManager = nullptr;
    IPublisher<GemsAcquiredSignal>* _gemsAcquired = nullptr;
    IPrefabPool* _pool = nullptr;
    IGemCollectStreak* _collectStreak = nullptr;
    Vector3 _baseScale{1}, _restPosition{0};
    float _pivotHeight = 0;  // above the bottom of the mesh
    bool _isHeld = false;

    using Self = CollectGemBehaviour;

public:
    using Serialised = Members<Self, &Self::_collectSfxSteps, &Self::_streakResetSeconds, &Self::_gemPersistenceBehavior,
                               &Self::_idleMotion, &Self::_meshFilter, &Self::_burstVfxPrefab, &Self::_heldHeight>;
};
