/*
 * Fetches the day's content and spreads it over the stores that use it: item and shop config
 * first, then metadata, catalogs, dialogue projects and hints, with the loaded event last. The
 * first load accepts whatever projects are usable, while a reload insists on a whole day and tries
 * to put the old one back if the swap throws. The _registered field records what was handed to the
 * registry and content manager, and so tells the next reload what to remove. With the local flag
 * set, local projects are registered instead, though the first load still takes config and sprites
 * from the server.
 */
#include "Content/DailyContentLoader.h"

#include "Common/Errors.h"
#include "Content/ContentConfig.h"
#include "Content/ContentService.h"
#include "Content/IContentManager.h"
#include "Content/RuntimeNarrelProjectLoader.h"
#include "Content/TtsCatalog.h"
#include "Dialogue/HintManager.h"
#include "Flashcards/IVocabularyDeckSource.h"
#include "Foundation/KivoWorldLog.h"
#include "Foundation/Uuid.h"
#include "Inventory/IInventoryArt.h"
#include "Onboarding/Flow/OnboardingFlowDefinition.h"
#include "Tv/ITvImageCatalog.h"

#include <algorithm>

#include <fmt/format.h>

namespace {

// Null stands for both a missing manifest, which is not logged, and a malformed one, which is.
// Only std::invalid_argument is caught; any other exception reaches the caller.
std::shared_ptr<const OnboardingFlowDefinition> ReadOnboardingFlow(const Json& manifest) {
    if (!manifest.HasValue()) return {};
    try {
        return std::make_shared<OnboardingFlowDefinition>(OnboardingFlowDefinition::FromJson(manifest));
    } catch (const std::invalid_argument& error) {
        KivoWorldLog.Error(std::string("Rejected onboarding manifest; loading the day without onboarding: ") + error.what());
        return {};
    }
}

// The callback holds a raw pointer, so the caller must keep the flow alive during the call.
// Without a flow it answers false for every program.
RuntimeNarrelProjects LoadProjects(const ContentServerResponse& response, const OnboardingFlowDefinition* flow) {
    return RuntimeNarrelProjectLoader::LoadFromResponse(response, [flow](const std::string& name, const NarrelProgram& program) {
        return flow && flow->AcceptProject(name, program);
    });
}

// A day needs something to play beside flashcards and the first visit, and each such program that was sent must be there.
bool IsWholeDay(const RuntimeNarrelProjects& projects, const ContentServerResponse& response) {
    // All also counts the onboarding and flashcards programs, so they are taken off first. With 6
    // in All, 1 of them onboarding and flashcards present, 4 remain. One platform program, 2
    // quests and 1 shop sent also make 4, so the day is whole; a third quest that was sent but
    // failed to load would make it 5 and refuse the day.
    const std::size_t loaded = projects.All.size() - projects.Onboarding.size() - (projects.Flashcards ? 1 : 0);
    // Needed on its own, since a day for which nothing was sent would otherwise pass with 0 on
    // both sides.
    if (loaded == 0) return false;
    const NarrelPayload& sent = *response.NarrelProject;
    return loaded == (sent.PlatformProjectBase64.empty() ? 0 : 1) + sent.QuestProjectsBase64.size() +
                         sent.ShopProjectsBase64.size() + sent.TvDistractorProjectsBase64.size() +
                         sent.BulletinDistractorProjectsBase64.size();
}

}  // namespace

// The services are held by reference and must outlive the loader; the named values are moved into
// its own const members.
DailyContentLoader::DailyContentLoader(IContentService& contentService, INarrelProjectRegistry& registry, IHintManager& hints,
                                       ITtsCatalog& tts, InventoryBank& inventoryBank, ShopCatalog& shopCatalog,
                                       IContentManager& contentManager, IVocabularyDeckSource& vocabulary,
                                       IInventorySpriteCatalog& sprites, ITvImageCatalog& tvImages,
                                       Named<"localProjects", Projects> localProjects,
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
      _localProjects(std::move(localProjects.Value)),
      _localOnboardingProjects(std::move(localOnboardingProjects.Value)),
      _localWelcomeEntryNodeNames(std::move(localWelcomeEntryNodeNames.Value)),
      _localKeywords(std::move(localKeywords.Value)),
      _forceLocalContent(forceLocalContent.Value) {}

Task<> DailyContentLoader::LoadAsync(CancelToken cancellation) {
    // Checked before the request is made, so a load that is already cancelled asks the server for
    // nothing.
    cancellation.ThrowIfCancelled();
    const auto request = _contentService.GetDailyContent({});
    co_await request->WhenComplete().Until(cancellation);
    const auto& result = request->Result();
    if (!result.IsSuccess) throw InvalidOperation("Failed to fetch daily content: " + result.RawErrorMessage.value_or(""));
    const auto& response = result.Value();
    // A rejected config ends the load here, before sprites or projects are touched and without
    // raising the loaded event.
    if (!TryApplyConfig(response.ContentConfig)) co_return;
    _sprites.SetEntries(response.ItemSprites);
    if (_forceLocalContent)
        LoadLocalPreview();
    else
        Apply(response);
}

// The whole config is built before either store is replaced, so a rejected one leaves both the
// items and the shops as they were.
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

// Unlike TryReplace, this settles for part of a day, as there is no earlier content to fall back
// on. Only a day with no usable project at all is given up, and then nothing is registered or
// announced.
void DailyContentLoader::Apply(const ContentServerResponse& response) {
    const auto flow = ReadOnboardingFlow(response.OnboardingFlow);
    const auto projects = LoadProjects(response, flow.get());
    if (projects.All.empty()) return KivoWorldLog.Error("Content server returned no usable Narrel projects");

    _registered = {projects.All, response.SelectedQuests, response.Shops};
    SetMetadata(_registered);
    SetCatalogs(response);
    _registry.AddRange(projects.All);
    Announce(response, projects, flow);
    KivoWorldLog.Log(fmt::format("Loaded {} Narrel project(s) from the content server for {} ({} quest(s), {} shop(s))",
                                 projects.All.size(), response.Date, response.SelectedQuests.size(), response.Shops.size()));
}

// In local mode the languages and forced quest keys play no part, and nothing is fetched.
Task<bool> DailyContentLoader::ReloadAsync(LanguageCode learningLanguage, LanguageCode fromLanguage, CancelToken cancellation,
                                           std::vector<std::string> forcedQuestKeys) {
    if (!_forceLocalContent)
        co_return co_await ReloadFrom(_contentService.GetDailyContent(learningLanguage, fromLanguage, {}, forcedQuestKeys),
                                      cancellation);
    if (cancellation.IsCancelled()) co_return false;
    // Must come before LoadLocalPreview, which resets _registered and would lose the list of
    // projects to remove.
    _registry.RemoveRange(std::exchange(_registered.All, {}));
    LoadLocalPreview();
    co_return !_registered.All.empty();
}

// Takes the day from the loaded content, so it answers false before any content with progress is
// loaded, and during a local preview, which clears it.
Task<bool> DailyContentLoader::AdvanceDayAsync(std::string courseId, CancelToken cancellation) {
    const std::int64_t day =
        _loadedContent && _loadedContent->ContentProgress ? _loadedContent->ContentProgress->ActiveDayCount : 0;
    if (day <= 0) co_return false;
    // The exchange stores the current day and compares the previous one. Leaving day 3 for the
    // first time makes a new id, a retry while still on day 3 sends the same id, and day 4 gets
    // another.
    if (std::exchange(_advanceFromDay, day) != day) _advanceSessionId = NewUuid();

    const auto request = _contentService.AdvanceDay(courseId, day, _advanceSessionId);
    if (!co_await Quietly(request->WhenComplete().Until(cancellation)) || !request->Result().IsSuccess) co_return false;
    // If this reload fails, the loaded content still shows the old day, so the next attempt
    // repeats the advance with the same day and session id.
    co_return co_await ReloadFrom(_contentService.GetDailyContent({}), cancellation);
}

Task<bool> DailyContentLoader::ReloadFrom(std::shared_ptr<IServiceRequest<ContentServerResponse>> request,
                                          CancelToken cancellation) {
    if (!co_await Quietly(request->WhenComplete().Until(cancellation))) co_return false;
    const auto& result = request->Result();
    if (result.IsSuccess) co_return TryReplace(result.Value());
    KivoWorldLog.Error("Failed to reload daily content; keeping the current projects: " + result.RawErrorMessage.value_or(""));
    co_return false;
}

// Everything that can be refused is checked before the registry changes: first the projects, then
// the config. Up to the swap, a refusal needs no undoing.
bool DailyContentLoader::TryReplace(const ContentServerResponse& response) {
    const auto flow = ReadOnboardingFlow(response.OnboardingFlow);
    const auto projects = LoadProjects(response, flow.get());
    if (!IsWholeDay(projects, response)) {
        KivoWorldLog.Error("Daily content reload returned incomplete or unusable Narrel projects; keeping the current projects");
        return false;
    }

    // Copies taken before TryApplyConfig overwrites both stores, so that a failed swap can put
    // them back.
    auto items = _inventoryBank.Items();
    auto shops = _shopCatalog.ItemsByShop();
    if (!TryApplyConfig(response.ContentConfig)) return false;
    const Registered next{projects.All, response.SelectedQuests, response.Shops};
    try {
        Swap(_registered.All, next);
    } catch (const std::exception& failure) {
        KivoWorldLog.Error(fmt::format("Failed to swap daily content: {}", failure.what()));
        _inventoryBank.Replace(std::move(items));
        _shopCatalog.Replace(std::move(shops));
        // Relies on _registered still describing the old day, which is why it is assigned only
        // after the swap has succeeded.
        RestoreInPlaceOf(next.All);
        return false;
    }

    _registered = next;
    // The old day's hints go first, because Announce adds the new payload to whatever is there.
    _hints.Clear();
    SetCatalogs(response);
    _sprites.SetEntries(response.ItemSprites);
    Announce(response, projects, flow);
    KivoWorldLog.Log("Reloaded daily content for " + response.Date);
    return true;
}

// Metadata is set between removal and addition, so the new projects never enter the registry
// beside the old day's metadata.
void DailyContentLoader::Swap(const Projects& removed, const Registered& added) {
    _registry.RemoveRange(removed);
    SetMetadata(added);
    _registry.AddRange(added.All);
}

// Runs the swap backwards, from the rejected projects to _registered. A second failure is logged
// and not thrown, so TryReplace can still answer false.
void DailyContentLoader::RestoreInPlaceOf(const Projects& rejected) {
    try {
        Swap(rejected, _registered);
    } catch (const std::exception& failure) {
        KivoWorldLog.Error(fmt::format("Failed to restore daily content: {}", failure.what()));
    }
}

void DailyContentLoader::SetMetadata(const Registered& content) {
    _contentManager.SetServerQuestMetadata(content.Quests);
    _contentManager.SetServerShopMetadata(content.Shops);
}

void DailyContentLoader::SetCatalogs(const ContentServerResponse& response) {
    const auto& payload = response.NarrelProject;
    // Null when either the payload or its localization is missing. The catalogs are called even
    // then, so they hear of a day that has none.
    const auto* localization = payload && payload->Localization ? &*payload->Localization : nullptr;
    _tts.SetEntries(localization ? &localization->Tts : nullptr);
    _vocabulary.SetEntries(localization ? &localization->Keywords : nullptr);
    _tvImages.SetEntries(response.TvImages);
}

// Raises the event last, so that handlers reading the loaded content, welcome nodes or onboarding
// flag find the new day's values.
void DailyContentLoader::Announce(const ContentServerResponse& response, const RuntimeNarrelProjects& projects,
                                  std::shared_ptr<const OnboardingFlowDefinition> flow) {
    _welcomeDialogueNodeNames = projects.WelcomeEntryNodeNames;
    _hasOnboardingContent = !projects.Onboarding.empty();
    _hints.AddPayload(response.NarrelProject ? &*response.NarrelProject : nullptr);
    _loadedContent = ContentAssignmentDetails{response.Date, response.SelectedQuests, response.ContentProgress, std::move(flow)};
    _contentLoaded.Raise();
}

// Plays projects that were made on this machine in place of the day's.
void DailyContentLoader::LoadLocalPreview() {
    // With this cleared, LoadedContent() answers null for as long as the preview plays.
    _loadedContent.reset();
    _registered = {};
    _contentManager.ClearServerMetadata();
    _tts.Clear();
    _vocabulary.SetEntries(&_localKeywords);
    _tvImages.SetEntries({});

    Projects projects;
    // Merges both lists in order, skipping nulls and repeats: {A, null, B} and {B, C} give {A, B,
    // C}.
    for (const auto* local : {&_localProjects, &_localOnboardingProjects})
        for (const auto& project : *local)
            if (project && std::ranges::find(projects, project) == projects.end()) projects.push_back(project);
    _hasOnboardingContent = std::ranges::any_of(_localOnboardingProjects, [](const auto& project) { return project != nullptr; });
    _welcomeDialogueNodeNames = _localWelcomeEntryNodeNames;
    // Leaves _registered empty and raises no event; ReloadAsync turns that into false.
    if (projects.empty()) return KivoWorldLog.Error("No Narrel projects were selected for the local preview");
    _registered.All = projects;
    _registry.AddRange(projects);
    _contentLoaded.Raise();
}
