/*
 * Wires the quest feature into a dependency scope, in one function for the signals and one for the
 * services that exchange them. A class that takes a publisher or subscriber of a quest signal
 * relies on that signal being registered here.
 */
#include "Camera/ICameraController.h"
#include "Composition/Settings/KivoWorldSettings.h"
#include "Friendship/IFriendshipManager.h"
#include "Identity/IEmbeddedIdentityService.h"
#include "Identity/IUserCredentialsStore.h"
#include "Inventory/IInventoryManager.h"
#include "Journal/IJournalManager.h"
#include "Messaging/SignalRows.h"
#include "Npc/INpcManager.h"
#include "Npc/NpcRegistry.h"
#include "PlayerState/PlayerStateService.h"
#include "Quest/Actions/QuestActionService.h"
#include "Quest/Actions/UndecidedQuests.h"
#include "Quest/DialogueNodeSpeakingInfoIndex.h"
#include "Quest/Navigation/QuestDestinationResolver.h"
#include "Quest/Navigation/QuestNavigator.h"
#include "Quest/QuestManager.h"
#include "Quest/QuestToastSignals.h"
#include "Scenes/ISceneCompositionManager.h"
#include "Shop/IShopkeeperDirectory.h"
#include "Shop/ShopCatalog.h"
#include "Tracking/IKivoWorldTrackingCoordinator.h"
#include "UI/Markers/IPoiManager.h"
#include "WorldLevel/IWorldScoreManager.h"

void AddQuestSignals(Scope& scope) {
    AddSignals<QuestAcquisitionRequestedSignal, QuestAcceptanceRequestedSignal, QuestAcceptedSignal,
               QuestCompletionRequestedSignal, QuestCompletedSignal, LateQuestCompletionSignal, QuestRetryRequestedSignal,
               QuestRetriedSignal>(scope);
    AddSignals<QuestToastPreviewRequestedSignal, QuestReminderToastRequestedSignal, QuestToastShowingSignal>(scope);
    // Registered apart from the events above because it carries the whole list of quests, not a
    // single step of one quest.
    AddBufferedSignals<QuestListChangedSignal>(scope);
}

void AddQuestServices(Scope& scope, const KivoWorldSettings& settings) {
    // The named wrapper tells this bool apart from other bools, and its name must match the
    // constructor's parameter type exactly. The setting is read at registration and the manager
    // keeps it as a constant, so changing it later has no effect on an existing manager.
    scope.Register<QuestManager>(Named<"confirmLocally", bool>{settings.OnboardingDebug.ForceOnboarding()})
        .As<IQuestManager>()
        .EntryPoint();
    scope.Register<QuestActionService>().EntryPoint();
    scope.Register<UndecidedQuests>().As<IEntryPointFilter>();
    scope.Register<DialogueNodeSpeakingInfoIndex>().As<IDialogueNodeSpeakingInfoIndex>();
    scope.Register<QuestDestinationResolver>().As<IQuestDestinationResolver>();
    scope.Register<QuestNavigator>().As<IQuestNavigator>();
}
