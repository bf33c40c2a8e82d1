/*
 * Registers the signals and services that turn a world score into a level, its unlocks and their
 * presentation. The score manager is an entry point, since it subscribes to the player state in
 * Initialize.
 */
#include "Composition/Settings/KivoWorldSettings.h"
#include "Messaging/SignalRows.h"
#include "Tracking/IKivoWorldTrackingCoordinator.h"
#include "WorldLevel/LevelUpPresentationQueue.h"
#include "WorldLevel/RewardPresentationDirector.h"
#include "WorldLevel/WorldLevelDefinitions.h"
#include "WorldLevel/WorldLevelUnlockManager.h"
#include "WorldLevel/WorldScoreManager.h"

void AddWorldLevelSignals(Scope& scope) {
    AddSignals<ContentUnlockedSignal>(scope);
    AddBufferedSignals<WorldScoreChangedSignal, UnlockPresentationStateSignal>(scope);
}

void AddWorldLevelServices(Scope& scope, const KivoWorldSettings& settings) {
    scope.RegisterInstance(*settings.WorldUnlockIcons);
    // Code that gets only the first interface can read the table but not replace it.
    scope.Register<WorldLevelDefinitions>().As<IWorldLevelDefinitions, IWorldLevelDefinitionsWriter>();
    scope.Register<WorldScoreManager>().As<IWorldScoreManager, IWorldScoreDebug>().EntryPoint();
    // It subscribes to score changes in its constructor, so it hears none before it exists.
    scope.Register<WorldLevelUnlockManager>().As<IWorldLevelUnlocks>().Eager();
    scope.Register<LevelUpPresentationQueue>().As<IWorldLevelIncreasedPresentationQueue>().Eager();
    scope.Register<RewardPresentationDirector>().As<IRewardPresentationDirector>();
}
