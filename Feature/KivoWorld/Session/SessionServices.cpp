/*
 * Registers the session's signals and its three services: the progress counter, the celebration
 * queue and the manager of the exit. Each service is bound to its interface and is also an entry
 * point. The queue and the exit manager both take the progress through its interface.
 */
#include "Bridge/EngioBridge.h"
#include "Composition/Settings/KivoWorldSettings.h"
#include "Content/DailyContentLoader.h"
#include "Dialogue/IPostDialogueGate.h"
#include "Environment/HostPlatform.h"
#include "Foundation/FeatureGates.h"
#include "Messaging/SignalRows.h"
#include "MiniGame/IMiniGameSessionManager.h"
#include "Onboarding/IOnboardingSession.h"
#include "PlayerState/IPlayerStateReader.h"
#include "Session/QuestCompletePresentationQueue.h"
#include "Session/SessionEndEndManager.h"
#include "Session/SessionProgress.h"
#include "Tracking/IKivoWorldTrackingCoordinator.h"
#include "WorldLevel/IWorldLevelIncreasedPresentationQueue.h"

void AddSessionSignals(Scope& scope) {
    AddSignals<ShowDifficultyTrackerSignal, DifficultyTrackerCompletedSignal, SessionQuitRequestedSignal>(scope);
}

void AddSessionServices(Scope& scope, const KivoWorldSettings& settings) {
    scope.Register<SessionProgress>().As<ISessionProgress>().EntryPoint();
    // The prefab is passed by hand as the queue's travel transition, used when a celebration
    // starts outside the overworld.
    scope.Register<QuestCompletePresentationQueue>(settings.UnlockTravelTransitionPrefab)
        .As<IQuestCompletePresentationQueue>()
        .EntryPoint();
    scope.Register<SessionEndEndManager>().As<ISessionEndManager>().EntryPoint();
}
