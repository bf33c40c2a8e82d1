#include "Activity/KivoWorldLaunch.h"
#include "Host/KivoWorldActivityMessage.h"
#include "Identity/IServiceMetadataProvider.h"
#include "Identity/IUserCredentialsStore.h"
#include "Identity/KorvalinIdentityService.h"
#include "Injection/Scope.h"
#include "Lifecycle/LifecyclePayload.h"
#include "Network/AbortReport.h"
#include "Network/KivoWorldNetwork.h"
#include "Network/WorldActionQueue.h"
#include "ServiceMap/IServiceMappingProvider.h"
#include "Storage/Preferences.h"
#include "Tracking/IKivoWorldTrackingCoordinator.h"
#include "Web/WebClient.h"

namespace {

// The application's identity service hears when a request of this client finds the learner logged out.
KorvalinServiceClient& CreateWorldClient(Scope& world) {
    auto& client = world.Create<KorvalinServiceClient>();
    auto* identity = world.Parent() ? world.Parent()->Find<KorvalinIdentityService>() : nullptr;
    if (identity) client.RegisterListener(Ref<KorvalinIdentityService>(*identity));
    return client;
}

// The gate of this launch. It follows what the host says of the network, and reports aborts to it.
KivoWorldNetwork& CreateNetwork(Scope& world) {
    const auto launch = KivoWorldLaunch::From(world.Get<LifecyclePayload>().Value());
    // The coordinator is asked for only then, since the services behind it use the gate themselves.
    const auto reportFailure = [&world](const std::string& startupId, const std::string& reason) {
        AbortReport::Send(world.Get<EngioBridge>().Native(), world.Get<IKivoWorldTrackingCoordinator>(), startupId, reason);
    };
    auto& network = world.Create<KivoWorldNetwork>(Named<"startupId", std::string>{launch.StartupId},
                                                   Named<"networkStatus", std::string>{launch.NetworkStatus},
                                                   Named<"reportFailure", KivoWorldNetwork::ReportFailure>{reportFailure});
    world.Get<KivoWorldActivityFilter>().Subscribe<SetNetworkAvailabilityPayload>(
        network, KivoWorldActivityMessage::SetNetworkAvailability,
        [&network](const auto& message) { network.UpdateAvailability(message.StartupId, message.NetworkStatus); });
    return network;
}

}  // namespace

void AddNetworkServices(Scope& scope) {
    scope.RegisterFactory(CreateWorldClient);
    scope.Register<WorldActionQueue>().EntryPoint();
    scope.RegisterFactory(CreateNetwork).As<IKivoWorldNetwork>();
}
