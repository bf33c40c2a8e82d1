/*
 * Turns a press on a gem into a squash, and its release into a collected gem with a signal, a
 * chime and a burst. A cancelled press undoes the squash, and so does the return to the pool.
 */
#include "Gems/Objects/CollectGemBehaviour.h"

#include "Audio/ISfxManager.h"
#include "Display/MeshRenderer.h"
#include "Foundation/KivoWorldLog.h"
#include "Gems/GemCollectStreak.h"
#include "Gems/Objects/GemIdleMotion.h"
#include "Gems/Objects/GemPersistenceBehavior.h"
#include "Pooling/IPrefabPool.h"

void CollectGemBehaviour::Construct(ISfxManager& sfxManager, IPublisher<GemsAcquiredSignal>& gemsAcquired, IPrefabPool& pool,
                                    IGemCollectStreak& collectStreak) {
    _sfxManager = &sfxManager;
    _gemsAcquired = &gemsAcquired;
    _pool = &pool;
    _collectStreak = &collectStreak;
}

void CollectGemBehaviour::OnCreated() {
    _baseScale = GetTransform().LocalScale();
    // The lowest point of the mesh lies at minus this height, measured from the pivot before
    // scaling.
    _pivotHeight = -_meshFilter->LocalBounds().Min.y;
}

void CollectGemBehaviour::OnPressDown() {
    if (std::exchange(_isHeld, true)) return;
    _idleMotion->SetEnabled(false);
    Transform& place = GetTransform();
    _restPosition = place.Position();
    // It keeps its volume, and its bottom stays where it was.
    const float width = 1 / std::sqrt(_heldHeight);
    place.SetLocalScale(_baseScale * Vector3(width, _heldHeight, width));
    place.SetPosition(_restPosition - Axis::Up * _pivotHeight * _baseScale.y * (1 - _heldHeight));
}

void CollectGemBehaviour::OnPressCancel() {
    if (!std::exchange(_isHeld, false)) return;
    GetTransform().SetLocalScale(_baseScale);
    GetTransform().SetPosition(_restPosition);
    _idleMotion->SetEnabled(true);
}

void CollectGemBehaviour::OnPressUp() {
    if (!_isHeld) return;
    // This must be a copy taken first, because SetCollected clears the id.
    const std::string gemBoxId = _gemPersistenceBehavior->GetPersistedGemBoxId();
    _gemPersistenceBehavior->SetCollected();
    if (gemBoxId.empty())
        KivoWorldLog.Error("Attempted to collect gem with no associated gem box id");
    else
        _gemsAcquired->Publish({gemBoxId, 1});

    _sfxManager->Play(_collectSfxSteps.at(_collectStreak->NextStep(int(_collectSfxSteps.size()), _streakResetSeconds)));
    if (_burstVfxPrefab) _pool->Get(_burstVfxPrefab, _restPosition, NoRotation);
    // _isHeld is still true here, so OnPressCancel, called on the way into the pool, restores
    // scale, position and idle motion for the next use.
    _pool->Release(&Object());
}
