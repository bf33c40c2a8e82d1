/*
 * Registers the gem components with the scene's component types, so that this one function covers
 * boxes, gems and locators. Several of the included headers define types that the component
 * headers only forward-declare, such as the sound manager, the prefab pool and the collider.
 */
#include "Audio/ISfxManager.h"
#include "Cameras/CameraImpulseSource.h"
#include "Display/MeshRenderer.h"
#include "Gems/GemBoxLocatorCollection.h"
#include "Gems/GemCollectStreak.h"
#include "Gems/Objects/CollectGemBehaviour.h"
#include "Gems/Objects/GemIdleMotion.h"
#include "Gems/Objects/GemPersistenceBehavior.h"
#include "Gems/Objects/GemScatterMovement.h"
#include "Gems/Objects/RewardBoxBehaviour.h"
#include "Physics/Collider.h"
#include "Pooling/IPrefabPool.h"
#include "Scene/ComponentTypes.h"
#include "Scenes/ISceneCompositionManager.h"

void AddGemComponents(ComponentTypes& types) {
    types.Add<CollectGemBehaviour>();
    types.Add<GemBoxLocator>();
    types.Add<GemBoxLocatorCollection>();
    types.Add<GemIdleMotion>();
    types.Add<GemPersistenceBehavior>();
    types.Add<GemScatterMovement>();
    types.Add<RewardBoxBehaviour>();
}
