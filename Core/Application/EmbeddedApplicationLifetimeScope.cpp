#include "Application/EmbeddedApplicationLifetimeScope.h"

#include "Application/ApplicationDebugInitializer.h"
#include "Application/ApplicationSignals.h"
#include "Application/AudioSessionService.h"
#include "Application/BuildInfo.h"
#include "Application/EmbeddedApplicationController.h"
#include "Application/KivoThemeService.h"
#include "Bridge/EngioBridge.h"
#include "Bridge/EngioBridgePlatform.h"
#include "Common/QualityLevelSwitcher.h"
#include "Display/Display.h"
#include "Environment/AssetBundleCache.h"
#include "Environment/CommandLine.h"
#include "Environment/EnvironmentService.h"
#include "Environment/HostPlatform.h"
#include "Experiments/ExperimentService.h"
#include "Korvalin/KorvalinServices.h"
#include "Latchery/LatcheryComponents.h"
#include "Latchery/Providers/ApplicationFieldProvider.h"
#include "Lifecycle/LifecycleStack.h"
#include "Messaging/SignalRows.h"
#include "NativeDebug/NativeDebugService.h"
#include "Runtime/QualityLevels.h"
#include "Scene/Scenes.h"
#include "Storage/Folders.h"
#include "Tracking/TrackingService.h"

void EmbeddedApplicationLifetimeScope::Configure(Scope& scope) {
    if (const auto controller = _applicationController.Lock()) scope.RegisterInstance(*controller);
    AddSignals<ApplicationPauseSignal, KivoThemeChangedSignal, ApplicationReloadSignal>(scope);
    scope.Register<EnvironmentService>();
    scope.Register<AssetBundleCache>(scope.Get<Folders>().Cache);
    scope.Register<NativeDebugService>().As<INativeDebugService>().EntryPoint();
    scope.Register<ApplicationDebugInitializer>().EntryPoint();
    scope.Register<ApplicationLifecycleStack>();
    scope.Register<QualityLevelSwitcher>().As<IQualityLevelSwitcher>();
    ConfigureServices(scope);
    scope.OnBuilt([this](Scope& built) { _pausePublisher = &built.Get<IPublisher<ApplicationPauseSignal>>(); });
}

void EmbeddedApplicationLifetimeScope::ConfigureServices(Scope& scope) {
    AddKorvalinServices(scope);
    scope.Register<EngioBridge>();
    scope.Register<KivoThemeService>().As<IKivoTheme>().EntryPoint();
    scope.Register<AudioSessionService>().EntryPoint();
    scope.Register<TrackingService>().As<ITrackingService>();
    scope.Register<ExperimentService>().As<IExperimentService>();

    const auto* platform = scope.Find<HostPlatform>();
    AddInjectedFieldProviders(scope, {.ProductName = BuildInfo::ProductName,
                                      .CompanyName = BuildInfo::CompanyName,
                                      .BundleId = BuildInfo::BundleId,
                                      .Version = BuildInfo::BundleVersion,
                                      .EngioVersion = BuildInfo::Version,
                                      .Platform = platform && platform->IsIPhone() ? "IPhone" : "Android"});
}

void EmbeddedApplicationLifetimeScope::OnApplicationPaused(bool paused) {
    if (_pausePublisher) _pausePublisher->Publish({paused});
}
