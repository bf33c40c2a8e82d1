/*
 * Sets up the interface's part of a scope in two steps, one for the signals and one for the
 * services. Where As is given, a service is asked for by its interface.
 */
#include "Dialogue/IDialogueLineLookup.h"
#include "Inventory/IGetItemPresenter.h"
#include "Inventory/IGiveItemPresenter.h"
#include "Inventory/IInventoryManager.h"
#include "Messaging/SignalRows.h"
#include "Pooling/IPrefabPool.h"
#include "Shop/IShopUIPresenter.h"
#include "Speaking/ISpeakingExercisePresenter.h"
#include "Tracking/IKivoWorldTrackingCoordinator.h"
#include "UI/Dialogue/Screen/NpcDialogueRunner.h"
#include "UI/Guidance/UiPointer.h"
#include "UI/Guidance/UiVisibilityCoordinator.h"
#include "UI/Hud/FreeArea.h"
#include "UI/Hud/OpenList.h"
#include "UI/Hud/WorldLevelProgressAnchor.h"
#include "UI/Markers/PoiManager.h"
#include "UI/Markers/PoiSignals.h"
#include "UI/QuestIndicator/EdgePlaces.h"

void AddInterfaceSignals(Scope& scope) { AddSignals<PoiTappedSignal, UiVisibilityChangedSignal>(scope); }

void AddInterfaceServices(Scope& scope) {
    scope.Register<PoiManager>().As<IPoiManager>();
    // Registered without an interface, so users depend on the class itself.
    scope.Register<EdgePlaces>();
    // One registration carries both interfaces, because the source set through the registry has to
    // be the one that the anchor reads.
    scope.Register<WorldLevelProgressAnchor>().As<IWorldLevelProgressAnchor, IWorldLevelProgressAnchorRegistry>();
    scope.Register<OpenList>();
    scope.Register<FreeArea>();
    scope.Register<UiVisibilityCoordinator>().As<IUiVisibilityCoordinator>().Eager();
    scope.Register<UiPointer>().As<IUiPointer>().Eager();
    scope.Register<NpcDialogueRunner>().As<INpcDialogueRunner>();
}
