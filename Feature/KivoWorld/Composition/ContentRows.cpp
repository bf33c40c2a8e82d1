/*
 * Registers the learner's state, the network, the web client and the content services in the
 * world's scope. Values from the launch are passed along by name to the constructors that want
 * them, while the web client comes from a factory function because it has to be joined to a
 * service of the parent scope.
 */
#include "Composition/ContentRows.h"

#include "Content/ContentDebugSettings.h"
#include "Content/ContentService.h"
#include "Content/DailyContentLoader.h"
#include "Content/IContentManager.h"
#include "Content/TtsCatalog.h"
#include "Dialogue/HintManager.h"
#include "Flashcards/IVocabularyDeckSource.h"
#include "Identity/IServiceMetadataProvider.h"
#include "Identity/IUserCredentialsStore.h"
#include "Identity/KorvalinIdentityService.h"
#include "Injection/Scope.h"
#include "Inventory/IInventoryArt.h"
#include "Language/LanguageManager.h"
#include "Npc/INpcUnlocks.h"
#include "Npc/NpcRegistry.h"
#include "Onboarding/IOnboardingFlow.h"
#include "PlayerState/PlayerStateService.h"
#include "ServiceMap/IServiceMappingRepo.h"
#include "Tracking/IKivoWorldTrackingCoordinator.h"
#include "Tv/ITvImageCatalog.h"
#include "Web/WebClient.h"
#include "WorldLevel/IWorldLevels.h"

namespace {

// The application's identity service has to hear when a request of the world's own client finds the learner logged out.
KorvalinServiceClient& MakeWorldClient(Scope& world) {
    auto& client = world.Create<KorvalinServiceClient>();
    // Looked up in the parent, since the identity service belongs to the application and not to
    // the world. A world without a parent, or whose parent has no such service, still gets a
    // client, but one that this function connects to no listener.
    auto* identity = world.Parent() ? world.Parent()->Find<KorvalinIdentityService>() : nullptr;
    if (identity) client.RegisterListener(Ref<KorvalinIdentityService>(*identity));
    return client;
}

}  // namespace

void AddPlayerStateAndContent(Scope& scope, const WorldLaunch& launch) {
    using Projects = DailyContentLoader::Projects;
    scope.Register<PlayerStateService>().As<IPlayerStateService, IPlayerStateReader>().EntryPoint();
    // The startup id and the network status are both strings, so the type can't tell them apart
    // and the names have to.
    scope
        .Register<KivoWorldNetwork>(Named<"startupId", std::string>{launch.StartupId},
                                    Named<"networkStatus", std::string>{launch.NetworkStatus},
                                    Named<"reportFailure", KivoWorldNetwork::ReportFailure>{launch.ReportFailure})
        .As<IKivoWorldNetwork>();
    // One registration answers for both the debug settings and the service mapping.
    scope.Register<ContentDebugSettings>().As<IContentDebugSettings, IServiceMappingProvider>();
    scope.RegisterFactory(MakeWorldClient);
    scope.Register<ContentService>().As<IContentService>().EntryPoint();
    scope.Register<TtsCatalog>().As<ITtsCatalog>();
    // This and the shop catalogue have no interface here, so their users ask for the class itself.
    scope.Register<InventoryBank>();
    scope.Register<ShopCatalog>();
    // The local projects, entry names and keywords are handed over empty, and only the flag comes
    // from the launch. The two project lists share a type and are told apart by name.
    scope
        .Register<DailyContentLoader>(Named<"localProjects", Projects>{}, Named<"localOnboardingProjects", Projects>{},
                                      Named<"localWelcomeEntryNodeNames", std::vector<std::string>>{},
                                      Named<"localKeywords", DailyContentLoader::Keywords>{},
                                      Named<"forceLocalContent", bool>{launch.ForceLocalContent})
        .As<IDailyContentLoader>();
}
