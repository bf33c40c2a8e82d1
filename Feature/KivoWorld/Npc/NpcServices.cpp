/*
 * Registers the characters' signals and services in a scope. Most services go in under an
 * interface, so that their users depend on INpcManager, for example, and not on NpcManager.
 */
#include "Assets/AssetLoader.h"
#include "Composition/Settings/KivoWorldSettings.h"
#include "Dialogue/IDialogueLineLookup.h"
#include "Messaging/SignalRows.h"
#include "Npc/INpcDialogueRequestQueue.h"
#include "Npc/NpcDisplayNames.h"
#include "Npc/NpcItemHandoffManager.h"
#include "Npc/NpcUnlockManager.h"
#include "Npc/Placement/NpcManager.h"
#include "Npc/Wandering/NpcNavigationManager.h"
#include "Npc/Wandering/NpcWanderConfig.h"
#include "Onboarding/IOnboardingCast.h"
#include "Pooling/IPrefabPool.h"
#include "Quest/IQuestManager.h"
#include "Shop/IShopkeeperDirectory.h"
#include "Unlocks/INpcUnlockPresenter.h"
#include "WorldLevel/IWorldLevels.h"

// NpcController and NpcManager take channels from this list as their ISubscriber and IPublisher
// parameters.
void AddNpcSignals(Scope& scope) {
    AddSignals<NpcSpawnSignal, NpcEmoteSignal, NpcCelebrationChangedSignal, NpcPostedSignal, NpcTalkingChangedSignal>(scope);
}

void AddNpcServices(Scope& scope, const KivoWorldSettings& settings) {
    // The settings must carry a registry, since the pointer is dereferenced here.
    scope.RegisterInstance(*settings.NpcRegistry);
    scope.Register<NpcDisplayNames>().As<INpcDisplayNames>();
    scope.Register<NpcUnlockManager>().As<INpcUnlocks>();
    scope.Register<NpcManager>().As<INpcManager>();
    scope.Register<NpcDialogueRequestQueue>().As<INpcDialogueRequestQueue>();
    scope.RegisterValue(settings.NpcWanderConfig);
    scope.Register<NpcNavigationManager>().EntryPoint();
    // Needs to be an entry point besides its interface: until its Start has run, it is subscribed
    // to nothing.
    scope.Register<NpcItemHandoffManager>().As<INpcItemHandoffManager>().EntryPoint();
}
