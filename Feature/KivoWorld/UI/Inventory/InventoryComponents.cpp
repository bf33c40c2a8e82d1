/*
 * Makes the inventory's scene components known: the views for getting and giving an item, and the
 * HUD's controller with its view.
 */
#include "Dialogue/HintManager.h"
#include "Dialogue/IDialogueLineLookup.h"
#include "Dialogue/IPostDialogueGate.h"
#include "Scene/ComponentTypes.h"
#include "UI/Inventory/GetItemView.h"
#include "UI/Inventory/GiveItemView.h"
#include "UI/Inventory/InventoryHudUiController.h"

void AddInventoryComponents(ComponentTypes& types) {
    types.Add<GetItemView>();
    types.Add<GiveItemView>();
    types.Add<InventoryHudUiController>();
    types.Add<InventoryHudView>();
}
