/*
 * Keeps a gem's box, scene and resting place, and hands them to the placement manager if the gem
 * returns to the pool uncollected.
 */
#include "Gems/Objects/GemPersistenceBehavior.h"

#include "Gems/IGemBoxPlacementManager.h"
#include "Scenes/ISceneCompositionManager.h"

void GemPersistenceBehavior::Construct(IGemBoxPlacementManager& placement, const ISceneCompositionManager& scenes) {
    _placement = &placement;
    _scenes = &scenes;
}

void GemPersistenceBehavior::SetCollected() {
    // The flag, not the empty id, is what stops OnReturnToPool from remembering the gem.
    _gemBoxId.clear();
    _collected = true;
}

void GemPersistenceBehavior::OnGetFromPool() {
    _sceneId = _scenes->CurrentSceneId();
    _collected = false;
}

void GemPersistenceBehavior::OnReturnToPool() {
    if (!_collected) _placement->RegisterPersistentGemPlacement(_sceneId, _restingPlace, _gemBoxId);
    _gemBoxId.clear();
}
