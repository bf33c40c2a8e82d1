/*
 * Registers the signals between game and HUD, and the session manager as an entry point, whose
 * Start subscribes to the results' dismissal.
 */
#include "Messaging/SignalRows.h"
#include "MiniGame/MiniGameSessionManager.h"
#include "Scenes/ISceneCompositionManager.h"

void AddMiniGameSignals(Scope& scope) {
    AddSignals<MiniGameTimerTickSignal, MiniGameScoreChangedSignal, MiniGameFeedbackSignal, MiniGameHudConfigSignal,
               MiniGameResultReadySignal, MiniGameResultsDismissedSignal>(scope);
}

void AddMiniGameServices(Scope& scope) { scope.Register<MiniGameSessionManager>().As<IMiniGameSessionManager>().EntryPoint(); }
