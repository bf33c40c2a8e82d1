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

void AddPlayerStateAndContent(Scope& scope, const WorldLaunch& launch) {
    using Projects = DailyContentLoader::Projects;
    scope.Register<PlayerStateService>().As<IPlayerStateService, IPlayerStateReader>().EntryPoint();
    scope
        .Register<KivoWorldNetwork>(Named<"startupId", std::string>{launch.StartupId},
                                    Named<"networkStatus", std::string>{launch.NetworkStatus},
                                    Named<"reportFailure", KivoWorldNetwork::ReportFailure>{launch.ReportFailure})
        .As<IKivoWorldNetwork>();
    scope.Register<ContentDebugSettings>().As<IContentDebugSettings, IServiceMappingProvider>();
    scope.Register<KorvalinServiceClient>();
    scope.Register<ContentService>().As<IContentService>().EntryPoint();
    scope.Register<TtsCatalog>().As<ITtsCatalog>();
    scope.Register<InventoryBank>();
    scope.Register<ShopCatalog>();
    scope
        .Register<DailyContentLoader>(Named<"localProjects", Projects>{}, Named<"localOnboardingProjects", Projects>{},
                                      Named<"localWelcomeEntryNodeNames", std::vector<std::string>>{},
                                      Named<"localKeywords", DailyContentLoader::Keywords>{},
                                      Named<"forceLocalContent", bool>{launch.ForceLocalContent})
        .As<IDailyContentLoader>();
}
