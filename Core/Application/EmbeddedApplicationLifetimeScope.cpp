/*
 * Tells the scope which concrete classes make up the application inside a host app.
 * RegisterController publishes the controller under its concrete type, and ConfigureServices adds
 * the services. Classes that need the host ask for EngioBridge itself, while theme, tracking and
 * experiments are registered under their interfaces.
 */
#include "Application/EmbeddedApplicationLifetimeScope.h"

#include "Application/AudioSessionService.h"
#include "Application/EmbeddedApplicationController.h"
#include "Application/KivoThemeService.h"
#include "Bridge/EngioBridge.h"
#include "Bridge/EngioBridgePlatform.h"
#include "Environment/AssetBundleCache.h"
#include "Environment/EnvironmentService.h"
#include "Experiments/ExperimentService.h"
#include "Korvalin/KorvalinServices.h"
#include "Lifecycle/LifecycleStack.h"
#include "Scene/Scenes.h"
#include "Tracking/TrackingService.h"

void EmbeddedApplicationLifetimeScope::RegisterController(Scope& scope, AbstractApplicationController& controller) {
    // The cast is to a reference, so any other kind of controller throws std::bad_cast here
    // instead of being registered.
    scope.RegisterInstance(dynamic_cast<EmbeddedApplicationController&>(controller));
}

void EmbeddedApplicationLifetimeScope::ConfigureServices(Scope& scope) {
    AddKorvalinServices(scope);
    scope.Register<EngioBridge>();
    scope.Register<KivoThemeService>().As<IKivoTheme>().EntryPoint();
    scope.Register<AudioSessionService>().EntryPoint();
    scope.Register<TrackingService>().As<ITrackingService>();
    scope.Register<ExperimentService>().As<IExperimentService>();
}
