/*
 * Binds the content services to the interfaces they are asked for by. The daily content loader
 * also gets named constructor values, among them the flag that decides between local and fetched
 * projects.
 */
#include "Composition/Settings/KivoWorldSettings.h"
#include "Content/ContentDebugSettings.h"
#include "Content/ContentManager.h"
#include "Content/ContentService.h"
#include "Content/DailyContentLoader.h"
#include "Content/TtsCatalog.h"
#include "Dialogue/HintManager.h"
#include "Flashcards/IVocabularyDeckSource.h"
#include "Injection/Scope.h"
#include "Inventory/IInventoryArt.h"
#include "Journal/IJournalManager.h"
#include "Language/LanguageManager.h"
#include "Network/IKivoWorldNetwork.h"
#include "Npc/INpcUnlocks.h"
#include "Npc/NpcRegistry.h"
#include "Quest/IDialogueNodeSpeakingInfoIndex.h"
#include "Quest/IQuestManager.h"
#include "ServiceMap/IServiceMappingRepo.h"
#include "Shop/IShopkeeperDirectory.h"
#include "Tracking/IKivoWorldTrackingCoordinator.h"
#include "Tv/ITvImageCatalog.h"
#include "WorldLevel/IWorldLevels.h"

void AddContentServices(Scope& scope, const KivoWorldSettings& settings) {
    scope.Register<ContentDebugSettings>().As<IContentDebugSettings, IServiceMappingProvider>();
    scope.Register<ContentService>().As<IContentService>().EntryPoint();
    scope.Register<ContentManager>().As<IContentManager>().EntryPoint();
    scope.Register<TtsCatalog>().As<ITtsCatalog>();

    // Either setting is enough to force local content. The flag is worked out once, here, and the
    // loader keeps it as a const bool, so a setting changed afterwards does not switch a loader
    // already built.
    const bool forceLocalContent = settings.OnboardingDebug.ForceOnboarding() || settings.ForceLocalContent;
    // The names tell apart parameters that share a type: both project lists are
    // DailyContentLoader::Projects, so the type alone could not say which is which.
    scope
        .Register<DailyContentLoader>(Named<"localProjects", DailyContentLoader::Projects>{},
                                      Named<"localOnboardingProjects", DailyContentLoader::Projects>{},
                                      Named<"localWelcomeEntryNodeNames", std::vector<std::string>>{},
                                      Named<"localKeywords", DailyContentLoader::Keywords>{},
                                      Named<"forceLocalContent", bool>{forceLocalContent})
        .As<IDailyContentLoader>();
}
