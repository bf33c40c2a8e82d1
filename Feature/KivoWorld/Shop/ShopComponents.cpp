/*
 * Tells the scene's type table which components a shop scene may hold, from the door and the
 * counter card to the menu window and the greeting bubble; a new shop component needs its own Add
 * here too.
 */
#include "Camera/ICameraController.h"
#include "Dialogue/IDialogueLineLookup.h"
#include "Elements/Documents.h"
#include "Npc/NpcController.h"
#include "Pooling/IPrefabPool.h"
#include "Reactions/ReactionRegistry.h"
#include "Scene/ComponentTypes.h"
#include "Shop/ShopDoor.h"
#include "Shop/ShopMenuBehaviour.h"
#include "Shop/ShopkeeperGreetingBehaviour.h"
#include "UI/Greeting/GreetingIndicatorUIController.h"
#include "UI/Hud/FreeArea.h"
#include "UI/Shop/ShopMenuController.h"

void AddShopComponents(ComponentTypes& types) {
    types.Add<GreetingIndicatorUIController>();
    types.Add<GreetingIndicatorView>();
    types.Add<ShopDoor>();
    types.Add<ShopMenuBehaviour>();
    types.Add<ShopMenuController>();
    types.Add<ShopModalView>();
    types.Add<ShopkeeperGreetingBehaviour>();
}
