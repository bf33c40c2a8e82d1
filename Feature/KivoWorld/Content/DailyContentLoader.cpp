#include "Content/DailyContentLoader.h"

#include "Content/ContentConfig.h"
#include "Content/ContentService.h"
#include "Content/IContentManager.h"
#include "Content/RuntimeNarrelProjectLoader.h"
#include "Content/TtsCatalog.h"
#include "Dialogue/HintManager.h"
#include "Flashcards/IVocabularyDeckSource.h"
#include "Foundation/KivoWorldLog.h"
#include "Inventory/IInventoryArt.h"
#include "Onboarding/IOnboardingFlow.h"
#include "Tv/ITvImageCatalog.h"

#include <algorithm>

#include <fmt/format.h>

DailyContentLoader::DailyContentLoader(IContentService& contentService, INarrelProjectRegistry& registry, IHintManager& hints,
                                       ITtsCatalog& tts, InventoryBank& inventoryBank, ShopCatalog& shopCatalog,
                                       IContentManager* contentManager, IVocabularyDeckSource* vocabulary,
                                       IInventorySpriteCatalog* sprites, ITvImageCatalog* tvImages,
                                       IOnboardingFlowReader* onboarding, Named<"localProjects", Projects> localProjects,
                                       Named<"localOnboardingProjects", Projects> localOnboardingProjects,
                                       Named<"localWelcomeEntryNodeNames", std::vector<std::string>> localWelcomeEntryNodeNames,
                                       Named<"localKeywords", Keywords> localKeywords,
                                       Named<"forceLocalContent", bool> forceLocalContent)
    : _contentService(contentService),
      _registry(registry),
      _hints(hints),
      _tts(tts),
      _inventoryBank(inventoryBank),
      _shopCatalog(shopCatalog),
      _contentManager(contentManager),
      _vocabulary(vocabulary),
      _sprites(sprites),
      _tvImages(tvImages),
      _onboarding(onboarding),
      _localProjects(std::move(localProjects.Value)),
      _localOnboardingProjects(std::move(localOnboardingProjects.Value)),
      _localWelcomeEntryNodeNames(std::move(localWelcomeEntryNodeNames.Value)),
      _localKeywords(std::move(localKeywords.Value)),
      _forceLocalContent(forceLocalContent.Value) {}

Task<> DailyContentLoader::LoadAsync(CancelToken cancellation) {
    if (cancellation.IsCancelled()) co_return;
    const auto request = co_await _contentService.GetDailyContent({});
    if (cancellation.IsCancelled()) co_return;
    const auto& result = request->Result();
    if (!result.IsSuccess) {
        KivoWorldLog.Error("Failed to fetch daily content: " + result.RawErrorMessage.value_or(""));
        co_return;
    }
    const auto& response = result.Value();
    if (!TryApplyConfig(response.ContentConfig)) co_return;
    if (_sprites) _sprites->SetEntries(response.ItemSprites);
    if (_forceLocalContent)
        LoadLocalPreview();
    else
        Apply(response);
}

bool DailyContentLoader::TryApplyConfig(const std::optional<ContentConfigPayload>& payload) {
    std::string reason;
    auto config = ContentConfig::TryBuild(payload, reason);
    if (!config) {
        KivoWorldLog.Error("Rejected server content config (" + reason + ")");
        return false;
    }
    _inventoryBank.Replace(std::move(config->Items));
    _shopCatalog.Replace(std::move(config->Shops));
    return true;
}

void DailyContentLoader::Apply(const ContentServerResponse& response) {
    const auto flow = ReadOnboardingFlow(response.OnboardingFlow);
    auto projects = RuntimeNarrelProjectLoader::LoadFromResponse(
        response,
        [&](const std::string& name, const NarrelProgram& program) { return flow && flow->AcceptsProject(name, program); });
    if (projects.All.empty()) return KivoWorldLog.Error("Content server returned no usable Narrel projects");

    if (_contentManager) {
        _contentManager->SetServerQuestMetadata(response.SelectedQuests);
        _contentManager->SetServerShopMetadata(response.Shops);
    }
    const auto* payload = response.NarrelProject ? &*response.NarrelProject : nullptr;
    const auto* localization = payload && payload->Localization ? &*payload->Localization : nullptr;
    _tts.SetEntries(localization ? &localization->Tts : nullptr);
    if (_vocabulary) _vocabulary->SetEntries(localization ? &localization->Keywords : nullptr);
    if (_tvImages) _tvImages->SetEntries(response.TvImages);

    _registry.AddRange(projects.All);
    _welcomeDialogueNodeNames = std::move(projects.WelcomeEntryNodeNames);
    _hasOnboardingContent = !projects.Onboarding.empty();
    _hints.AddPayload(payload);
    _loadedContent = ContentAssignmentDetails{response.Date, response.SelectedQuests, response.ContentProgress, flow};
    _contentLoaded.Raise();
    KivoWorldLog.Log(fmt::format("Loaded {} Narrel project(s) from the content server for {} ({} quest(s), {} shop(s))",
                                 projects.All.size(), response.Date, response.SelectedQuests.size(), response.Shops.size()));
}

std::shared_ptr<const IOnboardingFlow> DailyContentLoader::ReadOnboardingFlow(const Json& manifest) const {
    if (!_onboarding || !manifest.HasValue()) return {};
    try {
        return _onboarding->Read(manifest);
    } catch (const std::invalid_argument& error) {
        KivoWorldLog.Error(std::string("Rejected onboarding manifest; loading the day without onboarding: ") + error.what());
        return {};
    }
}

// Plays projects that were made on this machine in place of the day's.
void DailyContentLoader::LoadLocalPreview() {
    _loadedContent.reset();
    if (_contentManager) _contentManager->ClearServerMetadata();
    _tts.Clear();
    if (_vocabulary) _vocabulary->SetEntries(&_localKeywords);
    if (_tvImages) _tvImages->SetEntries({});

    Projects projects;
    for (const auto* local : {&_localProjects, &_localOnboardingProjects})
        for (const auto& project : *local)
            if (project && std::ranges::find(projects, project) == projects.end()) projects.push_back(project);
    _hasOnboardingContent = std::ranges::any_of(_localOnboardingProjects, [](const auto& project) { return project != nullptr; });
    _welcomeDialogueNodeNames = _localWelcomeEntryNodeNames;
    if (projects.empty()) return KivoWorldLog.Error("No Narrel projects were selected for the local preview");
    _registry.AddRange(projects);
    _contentLoaded.Raise();
}
