/*
 * Registers the shop's services in a scope, which hands them to each other's constructors.
 */
#include "Composition/Settings/KivoWorldSettings.h"
#include "Dialogue/HintManager.h"
#include "Dialogue/IDialogueLineLookup.h"
#include "Injection/Scope.h"
#include "Inventory/IInventoryManager.h"
#include "Shop/ShopCatalog.h"
#include "Shop/ShopManager.h"
#include "Shop/ShopMenuRequestQueue.h"
#include "Shop/ShopOrderConversationExtension.h"
#include "Shop/ShopUIPresenter.h"
#include "Shop/ShopkeeperDirectory.h"
#include "Shop/ShopkeeperLocatorRegistry.h"
#include "Tracking/IKivoWorldTrackingCoordinator.h"

void AddShopServices(Scope& scope, const KivoWorldSettings& settings) {
    scope.Register<ShopCatalog>();
    // ShopManager is eager, so its stock doesn't wait for the first service that asks for it.
    scope.Register<ShopManager>().As<IShopManager>().Eager();
    scope.Register<ShopOrderConversationExtension>().As<ISpeakingExerciseExtension>();
    scope.Register<ShopMenuRequestQueue>().As<IShopMenuRequestQueue>();
    scope.Register<ShopUIPresenter>().As<IShopUIPresenter>();
    // The registry comes loaded with the settings and is dereferenced at once, so it must be set
    // before this call.
    scope.RegisterInstance(*settings.ShopkeeperLocatorRegistry);
    scope.Register<ShopkeeperDirectory>().As<IShopkeeperDirectory>();
}
