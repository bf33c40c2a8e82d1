/*
 * Builds the requests for a day's content and for moving on to the next day, and hands them to the
 * network layer. GetDailyContent gathers the learner's state into a ContentServerRequest, a route
 * turns that into JSON parameters, and the network executes the route. Everything is read at the
 * moment of the call, so a request reflects the languages, unlocks and session of that time. A
 * route checks or fills its parameters in its constructor, before anything is sent.
 */
#include "Content/ContentService.h"

#include "Foundation/Extensions.h"
#include "Inventory/IInventoryArt.h"
#include "Language/LanguageManager.h"
#include "Network/IKivoWorldNetwork.h"
#include "Npc/INpcUnlocks.h"
#include "Npc/NpcRegistry.h"
#include "Onboarding/Flow/OnboardingFlowDefinition.h"
#include "Records/Record.h"
#include "Tracking/IKivoWorldTrackingCoordinator.h"
#include "WorldLevel/IWorldLevels.h"

namespace {

// "1f0c8a52-9c1e-4d0b-8f6a-2b7d3e4f5a6b"
bool IsGuid(const std::string& text) {
    // Only the hyphens in this pattern matter; each zero stands for a hexadecimal digit in either
    // case.
    constexpr std::string_view form = "00000000-0000-0000-0000-000000000000";
    if (text.size() != form.size()) return false;
    // The cast is needed because isxdigit is undefined for negative values, which a plain char can
    // hold.
    for (std::size_t i = 0; i < form.size(); ++i)
        if (form[i] == '-' ? text[i] != '-' : !std::isxdigit(static_cast<unsigned char>(text[i]))) return false;
    return true;
}

}  // namespace

ContentRoute::ContentRoute(const ContentServerRequest& request) {
    _parameters["learningLanguageId"] = request.LearningLanguageId;
    _parameters["fromLanguageId"] = request.FromLanguageId;
    _parameters["journal"] = ToJson(request.Journal);
    _parameters["unlockedNpcKeys"] = ToJson(request.UnlockedNpcKeys);
    _parameters["textureFormats"] = ToJson(request.TextureFormats);
    _parameters["supportsOptionalChats"] = true;
    _parameters["supportsFlashcardsDialogue"] = true;
    // Tells the backend which versions of the onboarding flow this app can read. The list comes
    // from the flow's own definition, so it follows when support for a version is added there.
    const auto& schemaVersions = OnboardingFlowDefinition::SupportedSchemaVersions;
    _parameters["onboardingManifestSchemaVersions"] = Json::List(schemaVersions.begin(), schemaVersions.end());
    // A missing or blank session leaves the parameter out altogether, rather than sending an empty
    // string.
    if (request.SessionId && !IsBlank(*request.SessionId)) _parameters["sessionId"] = *request.SessionId;
    // Absent and empty differ here: no list means no parameter, while an empty list is sent as an
    // empty list.
    if (request.AvailableContentIds) _parameters["availableContentIds"] = ToJson(*request.AvailableContentIds);
}

ContentDebugRoute::ContentDebugRoute(const ContentServerRequest& request, const std::vector<std::string>& forcedQuestKeys)
    : ContentRoute(request) {
    // Runs after the base constructor has filled in the ordinary parameters, so the debug request
    // carries all of those as well.
    _parameters["forcedQuestKeys"] = ToJson(forcedQuestKeys);
}

ContentDayAdvanceRoute::ContentDayAdvanceRoute(std::string courseId, std::int64_t expectedActiveDayCount, std::string sessionId)
    : _courseId(std::move(courseId)), _expectedActiveDayCount(expectedActiveDayCount), _sessionId(std::move(sessionId)) {
    // Tests the members, not the arguments, since the strings have already been moved out of
    // those. A day count of 1 is the lowest accepted.
    if (IsBlank(_courseId) || !IsGuid(_sessionId) || _expectedActiveDayCount <= 0)
        throw std::invalid_argument("Advancing quests requires a course, request ID, and current day");
}

ApiRouteDetails ContentDayAdvanceRoute::Details() const {
    // The expected day goes along with the request, so the backend can tell which day the caller
    // believed to be current.
    return {"/v1/kivoworld/debug/content/advance-day",
            HttpMethod::POST,
            ParameterEncoding::Json,
            {{"courseId", _courseId}, {"sessionId", _sessionId}, {"expectedActiveDayCount", _expectedActiveDayCount}}};
}

ContentService::ContentService(KorvalinServiceClient& client, IKivoWorldNetwork& network, ILanguageManager& languageManager,
                               const NpcRegistry& npcs, INpcUnlocks& npcUnlocks, const IWorldLevelDefinitions& levels,
                               const IWorldLevelUnlocks& unlocks, const IKivoWorldTrackingCoordinator& tracking,
                               const ITextureDecoder& textureDecoder)
    : AbstractKorvalinService(client),
      _network(network),
      _languageManager(languageManager),
      _npcs(npcs),
      _npcUnlocks(npcUnlocks),
      _levels(levels),
      _unlocks(unlocks),
      _tracking(tracking),
      _textureDecoder(textureDecoder) {}

IContentService::Request<ContentDayAdvanceResponse> ContentService::AdvanceDay(const std::string& courseId,
                                                                               std::int64_t expectedActiveDayCount,
                                                                               const std::string& sessionId) {
    // An invalid argument throws here, before the network is involved, so the caller gets an
    // exception and not a failed request.
    auto route = std::make_shared<ContentDayAdvanceRoute>(courseId, expectedActiveDayCount, sessionId);
    return _network.Execute<ContentDayAdvanceResponse>(_client, std::move(route), *this);
}

IContentService::Request<ContentServerResponse> ContentService::GetDailyContent(const JournalValues& journal) {
    // The empty list of forced quests leads the other overload to the ordinary route.
    return GetDailyContent(_languageManager.LearningLanguageCode(), _languageManager.FromLanguageCode(), journal, {});
}

IContentService::Request<ContentServerResponse> ContentService::GetDailyContent(LanguageCode learningLanguage,
                                                                                LanguageCode fromLanguage,
                                                                                const JournalValues& journal,
                                                                                const std::vector<std::string>& forcedQuestKeys) {
    const auto request = CreateRequest(learningLanguage, fromLanguage, journal);
    // Both kinds are held as a ContentRoute; the virtual Details then supplies the path that fits.
    // One forced key is enough to switch to the debug route.
    auto route = forcedQuestKeys.empty() ? std::make_shared<ContentRoute>(request)
                                         : std::make_shared<ContentDebugRoute>(request, forcedQuestKeys);
    return _network.Execute<ContentServerResponse>(_client, std::move(route), *this);
}

ContentServerRequest ContentService::CreateRequest(LanguageCode learningLanguage, LanguageCode fromLanguage,
                                                   const JournalValues& journal) const {
    // Designated initialisers have to follow the order of the struct's fields, so a field moved
    // there must be moved here too.
    return {.LearningLanguageId = LanguageCodeExtensions::ToLowerTag(learningLanguage),
            .FromLanguageId = LanguageCodeExtensions::ToLowerTag(fromLanguage),
            .SessionId = _tracking.ActivityUuid(),
            .Journal = journal,
            .UnlockedNpcKeys = _npcUnlocks.GetUnlockedNpcKeys(),
            .AvailableContentIds = GetAvailableContentIds(),
            .TextureFormats = _textureDecoder.SupportedFormats()};
}

// The characters that can stand somewhere, then the buildings of each level.
std::vector<std::string> ContentService::GetAvailableContentIds() const {
    std::vector<std::string> ids;
    for (const auto& entry : _npcs.NpcEntries) {
        // The same id serves as the key for the unlock check and as the name sent to the backend,
        // so the prefix must agree with the ids that the unlocks use.
        const auto id = "character_" + NpcHelper::GetStringFromNpcKey(entry.NpcKey);
        // An unlocked character is still left out when it can't be placed or its body template has
        // no valid key.
        if (entry.CanBePlaced() && entry.BodyTemplate.IsKeyValid() && _unlocks.IsUnlocked(id)) ids.emplace_back(id);
    }
    // Runs from level 0 up to and including MaxLevel. With a MaxLevel of 3, four levels are
    // visited.
    for (int level = 0; level <= _levels.MaxLevel(); ++level)
        for (const auto& unlock : _levels.GetUnlocksAtLevel(level))
            if (unlock.UnlockType == UnlockType::Building && _unlocks.IsUnlocked(unlock.UnlockId))
                ids.emplace_back(unlock.UnlockId);
    return ids;
}
