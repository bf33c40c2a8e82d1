/*
 * Registers the services that don't depend on the host, and passes the application's pauses on as
 * signals. Configure goes from the controller to the signals and the common services, then lets
 * the subclass add its own. The publisher of pauses is fetched only when the scope has been built,
 * and OnApplicationPaused relies on it from then on.
 */
#include "Application/AbstractApplicationLifetimeScope.h"

#include "Application/AbstractApplicationController.h"
#include "Application/ApplicationDebugInitializer.h"
#include "Application/ApplicationSignals.h"
#include "Application/BuildInfo.h"
#include "Bridge/EngioBridge.h"
#include "Common/QualityLevelSwitcher.h"
#include "DebugPanel/DebugPanel.h"
#include "Display/Display.h"
#include "Environment/AssetBundleCache.h"
#include "Environment/CommandLine.h"
#include "Environment/EnvironmentService.h"
#include "Environment/HostPlatform.h"
#include "Input/Input.h"
#include "Latchery/LatcheryComponents.h"
#include "Latchery/Providers/ApplicationFieldProvider.h"
#include "Lifecycle/LifecycleStack.h"
#include "Messaging/SignalRows.h"
#include "NativeDebug/NativeDebugService.h"
#include "Runtime/QualityLevels.h"
#include "Storage/Folders.h"

// The platform may be null, since the caller looks it up with Find. Without one, or with one that
// isn't an iPhone, the facts say Android.
static ApplicationFacts FactsOfThisBuild(const HostPlatform* platform) {
    return {.ProductName = BuildInfo::ProductName,
            .CompanyName = BuildInfo::CompanyName,
            .BundleId = BuildInfo::BundleId,
            .Version = BuildInfo::BundleVersion,
            .EngioVersion = BuildInfo::Version,
            .Platform = platform && platform->IsIPhone() ? "IPhone" : "Android"};
}

void AbstractApplicationLifetimeScope::Configure(Scope& scope) {
    // The reference may be empty, and then no controller is registered.
    if (const auto controller = _applicationController.Lock()) RegisterController(scope, *controller);
    AddSignals<ApplicationPauseSignal, KivoThemeChangedSignal, ApplicationReloadSignal>(scope);
    scope.Register<EnvironmentService>();
    scope.Register<AssetBundleCache>(scope.Get<Folders>().Cache);
    scope.Register<NativeDebugService>().As<INativeDebugService>().EntryPoint();
    scope.Register<ApplicationDebugInitializer>().EntryPoint();
    scope.Register<ApplicationLifecycleStack>();
    scope.Register<QualityLevelSwitcher>().As<IQualityLevelSwitcher>();
    ConfigureServices(scope);
    AddInjectedFieldProviders(scope, FactsOfThisBuild(scope.Find<HostPlatform>()));
    scope.OnBuilt([this](Scope& built) { _pausePublisher = &built.Get<IPublisher<ApplicationPauseSignal>>(); });
}

void AbstractApplicationLifetimeScope::OnApplicationPaused(bool paused) {
    // A pause that comes before the scope is built finds no publisher and is dropped, not kept for
    // later.
    if (_pausePublisher) _pausePublisher->Publish({paused});
}
