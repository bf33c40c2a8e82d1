/*
 * Wires the gem feature into a scope, with its signals in one function and its services in the
 * other. Pooled gems and boxes get these services through their Construct methods.
 */
#include "Assets/AssetLoader.h"
#include "Composition/Settings/KivoWorldSettings.h"
#include "Gems/GemBoxActionService.h"
#include "Gems/GemBoxManager.h"
#include "Gems/GemBoxPlacementManager.h"
#include "Gems/GemCollectStreak.h"
#include "Identity/IEmbeddedIdentityService.h"
#include "Identity/IUserCredentialsStore.h"
#include "Messaging/SignalRows.h"
#include "PlayerState/PlayerStateService.h"
#include "Pooling/IPrefabPool.h"

void AddGemSignals(Scope& scope) {
    AddSignals<GemBoxAcquiredSignal, GemsAcquiredSignal>(scope);
    AddBufferedSignals<GemBoxesChangedSignal>(scope);
}

void AddGemServices(Scope& scope, const KivoWorldSettings& settings) {
    // The registry must already be loaded in the settings, because it is dereferenced here.
    scope.RegisterInstance(*settings.GemBoxRegistry);
    scope.Register<GemBoxPlacementManager>().As<IGemBoxPlacementManager>();
    // The streak is counted in a service, not in a gem, because a gem goes back to the pool as
    // soon as it is collected.
    scope.Register<GemCollectStreak>().As<IGemCollectStreak>();
    scope.Register<GemBoxManager>().As<IGemBoxManager>().EntryPoint();
    scope.Register<GemBoxActionService>().EntryPoint();
}
