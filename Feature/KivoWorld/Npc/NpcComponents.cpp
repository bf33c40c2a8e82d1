/*
 * Adds the components of characters' bodies, and the locators that characters stand at, to the
 * ComponentTypes it is given. Each class is passed as a template argument alone, so a further
 * component takes one more line here.
 */
#include "Audio/ISfxManager.h"
#include "Camera/ICameraController.h"
#include "Display/SpriteRenderer.h"
#include "Interaction/InteractableObject.h"
#include "Loop/Clocks.h"
#include "Npc/Body/CharacterAnimationDriver.h"
#include "Npc/Body/HeldItemDisplay.h"
#include "Npc/Body/NpcBoopBehaviour.h"
#include "Npc/Body/NpcTurnToFaceBehaviour.h"
#include "Npc/NpcController.h"
#include "Npc/Placement/NpcLocatorCollection.h"
#include "Npc/Wandering/NpcNavigationController.h"
#include "Scene/ComponentTypes.h"

void AddNpcComponents(ComponentTypes& types) {
    types.Add<CharacterAnimationDriver>();
    types.Add<HeldItemDisplay>();
    types.Add<NpcBoopBehaviour>();
    types.Add<NpcController>();
    types.Add<NpcLocator>();
    types.Add<NpcLocatorCollection>();
    types.Add<NpcNavigationController>();
    types.Add<NpcTurnToFaceBehaviour>();
}
