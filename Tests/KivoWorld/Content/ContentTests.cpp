/*
 * Covers the way from the backend's answers to a playable day: loading the player's state, asking
 * for content with what the learner has unlocked, and turning the answer into configuration,
 * projects and hints. The fixture's tests run in a launched world and alter the backend's routes,
 * moods and states; the plain tests at the end call the readers and loaders directly. An altered
 * answer must be in place before the request it is meant for. A second player-state service, made
 * after Launch, lets a load be watched from its beginning.
 */
#include "Composition/Settings/KivoWorldSettings.h"
#include "Content/ContentConfig.h"
#include "Content/ContentDebugSettings.h"
#include "Content/ContentService.h"
#include "Content/DailyContentLoader.h"
#include "Content/RuntimeNarrelProjectLoader.h"
#include "Content/TtsCatalog.h"
#include "Dialogue/DialogueCommandDispatcher.h"
#include "Dialogue/HintManager.h"
#include "Dialogue/IDialogueFunctionSet.h"
#include "Dialogue/IDialogueManager.h"
#include "Identity/IUserCredentialsStore.h"
#include "Injection/Scope.h"
#include "KivoWorld/Fixture/WorldFixture.h"
#include "Narrel/NarrelVocabulary.h"
#include "Network/IKivoWorldNetwork.h"
#include "Network/WorldActionQueue.h"
#include "Npc/NpcRegistry.h"
#include "PlayerState/PlayerStateService.h"
#include "Records/Record.h"
#include "ServiceMap/ServiceMappingRepo.h"
#include "Storage/Files.h"
#include "Support/KeptLog.h"
#include "Tracking/IKivoWorldTrackingCoordinator.h"
#include "Web/Base64.h"

#include <fmt/format.h>
#include <gmock/gmock.h>
#include <gtest/gtest.h>

namespace {

using testing::Contains;
using testing::ElementsAre;
using testing::IsEmpty;

struct ContentTest : WorldFixture {
    // One beside the world's own, which has loaded already.
    PlayerStateService& NewPlayerState() {
        auto& state = World().Create<PlayerStateService>();
        state.Initialize();
        return state;
    }
    PlayerStateStatus Load(IPlayerStateService& state) {
        Await(state.EnsureLoaded()->WhenComplete());
        return state.Status();
    }
};

TEST_F(ContentTest, TheFirstDayCanBePlayed) {
    Launch();
    EXPECT_THAT(Log.TakeErrors(), IsEmpty());
    const auto& loader = Get<IDailyContentLoader>();
    EXPECT_THAT(loader.WelcomeDialogueNodeNames(), ElementsAre("welcome"));
    EXPECT_EQ(loader.LoadedContent()->SelectedQuests.at(0).QuestKey, "bread_for_mirra");
    EXPECT_TRUE(Get<InventoryBank>().Items().contains("bread"));

    auto& dialogue = Get<IDialogueManager>();
    auto session = dialogue.StartNpcDialogue(NpcKey::Bramwell);
    EXPECT_EQ(session.Current().Line.Speaker, "Bramwell");
    HintPayload hints;
    ASSERT_TRUE(Get<IHintManager>().TryGetHintsForLine(session.Current().Line.LineId, hints));
    EXPECT_EQ(hints.Tokens.at(0).Translation, "hello");
}

TEST_F(ContentTest, TheStateIsLoadedOnceAndPublishedBeforeItsStatus) {
    Launch();
    auto& state = NewPlayerState();
    // The second call joins the request that is still under way, so both return the same one.
    EXPECT_EQ(state.Refresh(), state.Refresh());
    std::vector<std::string> published;
    state.OnStatusChanged().Subscribe(World(), [&](const auto& status) { published.emplace_back(EnumName(status.Phase)); });
    state.OnStateChanged().Subscribe(World(), [&](const auto&) { published.emplace_back("state"); });
    state.OnProfileChanged().Subscribe(World(), [&](const auto&) { published.emplace_back("profile"); });
    EXPECT_EQ(Load(state).Phase, PlayerStatePhase::Loaded);
    // The state goes out before "Loaded", so whoever reacts to that status can already read it.
    // The subscriptions came after Refresh, yet still hear "Loading".
    EXPECT_THAT(published, ElementsAre("Loading", "profile", "state", "Loaded"));
    EXPECT_EQ(state.EnsureLoaded()->State(), ServiceRequestState::Completed);

    published.clear();
    const auto again = state.Refresh();
    RunUntil([&] { return again->State() == ServiceRequestState::Completed; });
    // A refresh publishes the state again but not the profile, which hasn't changed since the
    // first load.
    EXPECT_THAT(published, ElementsAre("Loading", "state", "Loaded"));
    published.clear();
    // Patching the gems to the count they already have publishes nothing, and the empty fields
    // leave their values alone. The next patch sets 1 and is heard once.
    state.ApplyLearnerStatePatch({.Gems = state.Current()->LearnerState->Gems, .Streak = {}, .TotalXp = {}});
    EXPECT_THAT(published, IsEmpty());
    state.ApplyLearnerStatePatch({.Gems = 1, .Streak = {}, .TotalXp = {}});
    EXPECT_THAT(published, ElementsAre("state"));
}

TEST_F(ContentTest, AStateWithoutACourseIsPublishedBeforeItIsRefused) {
    // The hook holds the flag by shared pointer, so it lives as long as the backend may call the
    // hook. It starts true to let the world's own launch see a course; the state made afterwards
    // is the one without.
    const auto hasCourse = std::make_shared<std::atomic<bool>>(true);
    ChangePlayerState([hasCourse](Json& state) {
        if (!*hasCourse) state.Set("languageCourseProgression", Json::Object());
    });
    Launch();
    *hasCourse = false;
    auto& state = NewPlayerState();
    std::vector<std::string> published;
    state.OnStatusChanged().Subscribe(World(), [&](const auto& status) { published.emplace_back(EnumName(status.Phase)); });
    state.OnStateChanged().Subscribe(World(), [&](const auto&) { published.emplace_back("state"); });
    Load(state);
    Load(state);  // nothing is asked again
    EXPECT_THAT(published, ElementsAre("Loading", "state", "Error"));
    EXPECT_THAT(Log.TakeErrors(), ElementsAre("KivoWorld requires an active language course. Switch from Math, Music, or Chess "
                                              "to a language course."));
}

TEST_F(ContentTest, WithoutCredentialsNothingIsSent) {
    Launch();
    // Cleared after the launch and before the new service is made, whose Initialize already finds
    // them missing: the status is Error before a load is asked for.
    Get<IUserCredentialsStore>().Clear();
    auto& state = NewPlayerState();
    const std::string message = "KivoWorld player-state credentials are not configured. Configure both a JWT and user ID.";
    EXPECT_EQ(state.Status(), (PlayerStateStatus{PlayerStatePhase::Error, message}));
    EXPECT_EQ(Load(state).ErrorMessage, message);
    EXPECT_THAT(Log.TakeErrors(), ElementsAre(message));
}

TEST_F(ContentTest, NobodyEntersATownInWhichNobodySpeaks) {
    // A 404 aborts with the reason "startup"; a timeout, a rate limit and a server error abort
    // with "serviceError".
    const std::pair<int, std::string> cases[] = {
        {404, "startup"}, {408, "serviceError"}, {429, "serviceError"}, {500, "serviceError"}};
    for (const auto& [status, reason] : cases) {
        Backend.SetMood({.Status = status, .Path = "/v1/kivoworld/content"});
        Host->Messages.clear();
        Start();
        RunUntil([this] { return !Host->AbortReasons().empty(); });
        // The extra steps give a late entry the time to show itself; without them HasEntered could
        // be false merely because it was read early.
        Step(10);
        EXPECT_FALSE(Host->HasEntered) << status;
        End();
        EXPECT_THAT(Host->AbortReasons(), ElementsAre(reason)) << status;
        EXPECT_THAT(Log.TakeErrors(), Contains(testing::StartsWith("Failed to fetch daily content: "))) << status;
    }
}

TEST_F(ContentTest, TheRequestTellsWhatTheLearnerCanMeet) {
    std::vector<std::string> asked;
    // Both routes are set up before Launch, whose own request is the first to be recorded. An
    // empty object will do as the answer, since the test compares what was asked.
    for (const auto* path : {"/v1/kivoworld/content", "/v1/kivoworld/debug/content"})
        Backend.Routes().Add("POST", path, Caller::Learner, [&asked](const BackendCall& call) -> BackendAnswer {
            asked.push_back(call.Path + " " + call.Body);
            return Json(Json::Object());
        });
    // The entries differ in what they lack: Sollo has no locator but is placed by content, Mirra
    // has no locator, Horvik has no body, and Bramwell and Yarro have both. With the unlocks
    // below, unlockedNpcKeys holds the three characters of level 0 in the order of this list,
    // Sollo before Bramwell. The available content also leaves out Horvik, who has no body; Mirra
    // isn't unlocked at all, and Yarro waits for level 1.
    auto& characters = Settings().NpcRegistry->NpcEntries;
    const AssetReference<Template> body("World/Templates/Cast/Mirra.json");
    const NpcLocatorKey home{{"home"}};
    characters = {{.NpcKey = NpcKey::Sollo, .BodyTemplate = body, .PlacedByContent = true},
                  {.NpcKey = NpcKey::Bramwell, .BodyTemplate = body, .LocatorKey = home},
                  {.NpcKey = NpcKey::Mirra, .BodyTemplate = body},
                  {.NpcKey = NpcKey::Horvik, .LocatorKey = home},
                  {.NpcKey = NpcKey::Yarro, .BodyTemplate = body, .LocatorKey = home}};
    ChangePlayerState([](Json& state) {
        state.Set("worldLevels", Json::Parse(R"([
            {"level": 0, "requiredWorldScore": 0, "unlocks": [
                {"unlockId": "character_bramwell", "unlockType": 2}, {"unlockId": "character_sollo", "unlockType": 2},
                {"unlockId": "character_horvik", "unlockType": 2}, {"unlockId": "building_cafe", "unlockType": 1}]},
            {"level": 1, "requiredWorldScore": 9, "unlocks": [
                {"unlockId": "character_yarro", "unlockType": 2}, {"unlockId": "building_school", "unlockType": 1}]}])"));
    });
    Launch();

    // The forced quest "bread" sends this request to the debug route and adds forcedQuestKeys to
    // its body; the request from Launch has neither.
    Await(Get<IContentService>().GetDailyContent(LanguageCode::ZH_CN, LanguageCode::EN, {}, {"bread"})->WhenComplete());
    const std::string common =
        R"("journal":{},"unlockedNpcKeys":["sollo","bramwell","horvik"],"textureFormats":["png"],"supportsOptionalChats":true,)"
        R"("supportsFlashcardsDialogue":true,"onboardingManifestSchemaVersions":[1,2],"sessionId":")" +
        Get<IKivoWorldTrackingCoordinator>().ActivityUuid() + "\",";
    const std::string available = R"("availableContentIds":["character_sollo","character_bramwell","building_cafe"])";
    EXPECT_THAT(asked, ElementsAre(R"(/v1/kivoworld/content {"learningLanguageId":"es","fromLanguageId":"en",)" + common +
                                       available + "}",
                                   R"(/v1/kivoworld/debug/content {"learningLanguageId":"zh_cn","fromLanguageId":"en",)" +
                                       common + available + R"(,"forcedQuestKeys":["bread"]})"));
    EXPECT_THROW(Get<IContentService>().AdvanceDay("es-en", 1, "visit"), std::invalid_argument);
}

// The scripts' compiler runs in the backend, which doesn't know the world's code.
TEST_F(ContentTest, TheBackendKnowsTheCommandsAndFunctionsOfScripts) {
    Launch();
    const auto vocabulary = ReadRecord<NarrelVocabulary>(ReadFile("Assets/Backend/Vocabulary.json").value(), Dialect::Authored);
    const auto& handlers = Get<DialogueCommandDispatcher>().Handlers();
    // The equal sizes matter as much as the loop: at() throws for a handler the vocabulary lacks,
    // and the count catches a command in the vocabulary that has no handler.
    EXPECT_EQ(vocabulary.Commands.size(), handlers.size());
    for (const auto& [name, handler] : handlers) {
        const auto& rule = vocabulary.Commands.at(name);
        EXPECT_EQ(rule.Arguments.size(), handler.Parameters.size()) << name;
        EXPECT_EQ(rule.Optional, std::ranges::count(handler.Parameters, true, &DialogueCommandParameter::IsOptional)) << name;
    }
    for (const auto& name : vocabulary.Types.at("character").Values.value())
        EXPECT_NE(NpcHelper::GetNpcKeyFromString(name), NpcKey::None) << name;
    NarrelFunctions functions;
    Get<IDialogueFunctionSet>().AddTo(functions);
    // Functions in the vocabulary that this set doesn't know are passed over; a signature is
    // compared where both sides have one.
    for (const auto& [name, signature] : vocabulary.Functions)
        if (const auto* known = functions.FindSignature(name)) EXPECT_EQ(*known, signature) << name;
}

TEST(ContentConfig, TheFirstMistakeIsNamed) {
    // Builds a whole config around the two lists and returns the reason, which stays empty on
    // success. The doubled braces are fmt's escape for literal ones in the JSON.
    const auto build = [](std::string_view items, std::string_view shops, int version = 1) {
        const auto text =
            fmt::format(R"({{"version":{},"contentHash":"x","inventoryBank":{{"items":{}}},"shopCatalog":{{"shops":{}}}}})",
                        version, items, shops);
        std::string reason;
        ContentConfig::TryBuild(ReadRecord<ContentConfigPayload>(text, Dialect::Backend), reason);
        return reason;
    };
    const auto* items = R"([{"key":"bread"},{"key":"hat","descriptors":[{"key":"color"}]}])";
    // The rule for trimmed lowercase keys holds for items; the shop key "Café" passes with its
    // capital and accent.
    EXPECT_EQ(build(items, R"([{"key":"Café","items":["bread","hat"]}])"), "");
    EXPECT_EQ(build(items, "[]", 0), "version is invalid");
    // The empty shop isn't mentioned: items are checked before shops, and one reason is given.
    EXPECT_EQ(build(R"([{"key":"bread "}])", R"([{}])"), "key 'bread ' must be trimmed lowercase");
    EXPECT_EQ(build(R"([null])", R"([{}])"), "inventory item 0 has an empty key");
    EXPECT_EQ(build(R"([{"key":"a"},{"key":"a"}])", R"([{}])"), "inventory item key 'a' is duplicated");
    EXPECT_EQ(build(R"([{"key":"a","descriptors":[{"key":"b"},{"key":"b"}]}])", R"([{}])"),
              "inventory item 'a' repeats descriptor key 'b'");
    EXPECT_EQ(build(items, R"([{"key":"cafe","items":["tea"]}])"), "shop 'cafe' references unknown item 'tea'");
    EXPECT_EQ(build(items, R"([{"key":"cafe","items":["hat","hat"]}])"), "shop 'cafe' repeats item 'hat'");
}

NarrelProgram MakeProgram(std::vector<NarrelNode> nodes) {
    NarrelProgram program;
    for (auto& node : nodes) program.Nodes.push_back(std::make_shared<NarrelNode>(std::move(node)));
    return program;
}
std::string ToBase64(std::vector<NarrelNode> nodes) { return EncodeBase64(Encode(MakeProgram(std::move(nodes)))); }

TEST(RuntimeNarrelProjects, AnUnreadableProgramCostsOnlyItsOwnProject) {
    Loop frames;
    KeptLog log;
    ContentServerResponse response;
    auto& payload = *response.NarrelProject;
    // Valid Base64 around bytes that are no program, so decoding the program is what fails; the
    // "!" of q1 isn't even Base64.
    payload.PlatformProjectBase64 = EncodeBase64("garbage");
    payload.FlashcardsProjectBase64 = ToBase64({{"hi", {}, {}}});
    payload.WelcomeEntryNodeNames = {"hi", "gone"};
    payload.OnboardingProjectsBase64 = {{"refused", ToBase64({})}};
    payload.QuestProjectsBase64 = {{"q1", "!"}, {"q2", ToBase64({})}};
    // Loading drops the store into $q3_observed, so the steps after it move up by one. The jump to
    // step 2, the Pop, must then become a jump to 1; left at 2 it would point at itself and never
    // end.
    const NarrelSteps steps = {NarrelStep::Push{true}, NarrelStep::Store{"$q3_observed"}, NarrelStep::Pop{}, NarrelStep::Jump{2}};
    payload.TvDistractorProjectsBase64 = {
        {"q3", ToBase64({{"a", {{"tv", "any"}, {"conditions", "$x == 1"}, {"tv_channel", "News"}}, steps},
                         {"b", {{"tv_channel", " NEWS "}}, {}}})},
        {"q4", ToBase64({{"a", {{"tv", "any"}}, {}}, {"b", {{"tv", "any"}}, {}}})}};
    payload.BulletinDistractorProjectsBase64 = {{"q5", ToBase64({{"a", {{"bulletin", "any"}}, {}}})}};
    payload.Localization->Strings = {{"line:1", "one"}, {"line:2", ""}};

    // The predicate says no to whatever it is asked. The onboarding project "refused" is then left
    // out without an error, while flashcards, quests and distractors don't depend on it.
    const auto projects = RuntimeNarrelProjectLoader::LoadFromResponse(response, [](const auto&, const auto&) { return false; });
    std::string names;
    for (const auto& project : projects.All) names += project->Name + " ";
    // q2 is an empty program and still a usable project. The failures of the platform project, q1,
    // q4 and q5 cost none of their neighbours.
    EXPECT_EQ(names, "flashcards q2 q3 ");
    EXPECT_THAT(projects.WelcomeEntryNodeNames, ElementsAre("hi"));
    EXPECT_THAT(
        log.TakeErrors(),
        ElementsAre("Failed to decode platform Narrel project: byte 0: not a dialogue program of this version",
                    "Unknown flashcards welcome entry 'gone'",
                    testing::StartsWith("Failed to decode Narrel project for quest (q1): "),
                    "Failed to decode Narrel project for TV distractor (q4): TV distractor quest has more than one TV node (q4)",
                    "Failed to decode Narrel project for bulletin distractor (q5): Bulletin distractor quest has no bulletin "
                    "section (q5)"));

    const auto& filler = *projects.All.back()->Program->Nodes.at(0);
    // Node "a" came with three headers and keeps two; the last is the channel, which now reads
    // "NEWS" where the node itself said "News".
    EXPECT_EQ(filler.Headers.size(), 2u);
    EXPECT_EQ(filler.Headers.back().Value, "NEWS");
    EXPECT_EQ(filler.Steps.size(), 3u);
    EXPECT_EQ(std::get<NarrelStep::Jump>(filler.Steps.back()).Destination, 1);
    // Projects from one response share one table of texts: the pointers are compared here, not the
    // contents.
    EXPECT_EQ(projects.All[0]->BaseLocalization, projects.All[1]->BaseLocalization);
    EXPECT_FALSE(projects.All[0]->BaseLocalization->Find("line:2"));
}

TEST(NarrelPayload, TheLastOfEqualLineIdsWins) {
    // The JSON repeats its names on purpose: the later text "b" and the later token "y" replace
    // the earlier ones instead of being added to them.
    const auto payload = ReadRecord<NarrelPayload>(
        R"({"localization":{"strings":{"line:1":"a","line:1":"b"},"hints":{"line:1":{"tokens":[{"t":"x"}]},"line:1":{"tokens":[{"t":"y","h":"z"}]}}}})",
        Dialect::Backend);
    HintManager hints;
    hints.AddPayload(&payload);
    // Adding the same payload again must not double its hints: the token's occurrence is still 1.
    hints.AddPayload(&payload);
    HintPayload line;
    ASSERT_TRUE(hints.TryGetHintsForLine("1", line));
    EXPECT_EQ(line.Tokens.at(0).Token, "y");
    EXPECT_EQ(line.Tokens.at(0).Occurrence, 1);
    EXPECT_EQ(payload.Localization->Strings.at("line:1"), "b");
}

TEST(ContentDebugSettings, TheServiceMapGoesWithEveryRequest) {
    ServiceMappingRepo repo;
    ContentDebugSettings settings(repo);
    const auto header = [&] {
        WebHeaders headers;
        settings.Apply(headers);
        return std::string(headers["x-korvalin-service-map"]);
    };
    EXPECT_EQ(header(), "");
    settings.StagingServer = "stage-12";
    EXPECT_EQ(header(), "kivoworld-backend=stage-12");
    EXPECT_TRUE(settings.UseStageResources());
    repo.AddMapping("kivoworld-backend", "stage-x");
    repo.AddMapping("other", "there");
    // An explicit mapping wins over StagingServer for the same service, so "stage-12" leaves the
    // header although it is still set, and UseStageResources turns false. Both mappings were added
    // after the settings were made, which therefore have to read the repo at the time of the call.
    EXPECT_EQ(header(), "kivoworld-backend=stage-x;other=there");
    EXPECT_FALSE(settings.UseStageResources());
}

}  // namespace
