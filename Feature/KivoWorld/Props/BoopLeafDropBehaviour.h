/*
 * Holds the settings and the stages of a small shower of leaves. An interaction spawns a random
 * number of them, and each goes through Pop, Fall and Fade with a Flight of its own. The services
 * come in through Construct and are kept as plain pointers that this component doesn't own, so
 * they must stay alive while leaves are flying.
 */
#pragma once
#include "Interaction/IInteractionBehaviour.h"
#include "Pooling/IPrefabPool.h"
#include "Records/Members.h"
#include "Scene/Component.h"

class BoopLeaf;
class ICameraController;
class Tweens;

// Shakes a few leaves loose. Each pops out of the crown, flutters down, and shrinks away.
class BoopLeafDropBehaviour final : public Component, public IInteractionBehaviour {
public:
    void Construct(ICameraController& cameraController, IPrefabPool& prefabPool, Tweens& tweens);

    void OnInteract() override;

private:
    // What stays fixed for one leaf through its stages. The tween callbacks hold copies, so leaves
    // that fly at the same time share none of it.
    struct Flight {
        Ref<BoopLeaf> Leaf;
        Vector3 Start, PopEnd, TumbleAxis;
        Quaternion StartRotation;
    };

    void SpawnLeaf(const Vector3& origin, float delay);
    void Pop(const Flight& flight, float delay);
    void Fall(const Flight& flight);
    void Fade(const Flight& flight);
    // The seconds count from the start of the pop, across both moving stages, and set how far the
    // leaf has turned.
    void Place(const Flight& flight, const Vector3& position, float secondsFlown) const;

    Asset<Template> _leafPrefab;    // with a BoopLeaf
    bool _faceCamera = true;        // for flat leaves: they spin in the plane of the screen
    Ref<SceneObject> _spawnOrigin;  // this object, if none is named
    // Leaves start within a level disc of this radius, this far above the origin.
    float _spawnRadius = 0.8f, _spawnHeight = 2;
    int _minLeaves = 3, _maxLeaves = 6;
    float _startDelay = 0.1f, _spawnStagger = 0.08f;
    // The sideways reach, the extra height in the middle of the arc, and the seconds it takes.
    float _burstDistance = 0.7f, _burstUpHeight = 0.5f, _burstDuration = 0.35f;
    // The distance counts down from the end of the pop; the jitter is in seconds, either way.
    float _fallDistance = 1.8f, _fallDuration = 1.6f, _fallDurationJitter = 0.4f;
    float _swayAmplitude = 0.3f, _swayCycles = 2;
    float _tumbleDegreesPerSecond = 180;
    float _fadeDuration = 0.3f;

    ICameraController* _cameraController = nullptr;
    IPrefabPool* _prefabPool = nullptr;
    Tweens* _tweens = nullptr;

    using Self = BoopLeafDropBehaviour;

public:
    using Serialised = Members<Self, &Self::_leafPrefab, &Self::_faceCamera, &Self::_spawnOrigin, &Self::_spawnRadius,
                               &Self::_spawnHeight, &Self::_minLeaves, &Self::_maxLeaves, &Self::_startDelay,
                               &Self::_spawnStagger, &Self::_burstDistance, &Self::_burstUpHeight, &Self::_burstDuration,
                               &Self::_fallDistance, &Self::_fallDuration, &Self::_fallDurationJitter, &Self::_swayAmplitude,
                               &Self::_swayCycles, &Self::_tumbleDegreesPerSecond, &Self::_fadeDuration>;
};
