/*
 * Registers the scene signals, and the manager that works from the scene compositions held in the
 * settings.
 */
#include "Composition/Settings/KivoWorldSettings.h"
#include "Messaging/SignalRows.h"
#include "Npc/INpcManager.h"
#include "Scene/Scenes.h"
#include "Scenes/SceneCompositionManager.h"
#include "Tracking/IKivoWorldTrackingCoordinator.h"

void AddSceneSignals(Scope& scope) { AddSignals<SceneUnloadingSignal, SceneActivatedSignal>(scope); }

void AddSceneServices(Scope& scope, const KivoWorldSettings& settings) {
    // The pointer is dereferenced here, so the settings must already hold a registry.
    scope.RegisterInstance(*settings.SceneCompositionRegistry);
    scope.Register<SceneCompositionManager>().As<ISceneCompositionManager>().EntryPoint();
}
