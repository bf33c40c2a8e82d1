/*
 * Runs a WorldService on real files and checks what it serves a learner, what it accepts from them
 * and what it remembers. The fixture fills one temporary folder with content and leaves a second
 * one for progress; Start() opens a service on both, so whatever a test carries from one Start()
 * to the next has passed through the progress folder. Quest tests first ask for content, because
 * an action has to name a quest that was served to that learner, and then send actions and look at
 * the answer or the state.
 */
#include "Server/Refusal.h"
#include "Storage/Files.h"
#include "Support/TemporaryFolder.h"
#include "World/WorldService.h"

#include <fmt/format.h>
#include <gmock/gmock.h>
#include <gtest/gtest.h>

namespace {

using testing::ElementsAre;
using testing::IsEmpty;

// The real vocabulary, levels and prepared progress, with two small days.
struct WorldServiceTest : testing::Test {
    WorldServiceTest() {
        for (const auto* file :
             {"Vocabulary.json", "PlayerState.json", "Progress/new.json", "Progress/regular.json",
              "EveryDay/Platform/Names.narrel", "EveryDay/Platform/Unlocks.narrel", "EveryDay/Words/Unlocks.txt",
              "EveryDay/Platform/Zones.narrel", "EveryDay/Words/Zones.txt", "EveryDay/Words/Props.txt"})
            Content.Copy(std::string("Assets/Backend/") + file, file);
        Content.Write("EveryDay/Words/Common.txt", "hola = hello\n");
        AddQuest("Days/1", "cat", "Topical");
        AddQuest("Days/2", "dog", "Choice");
    }

    // Writes the two halves of a quest, its JSON entry and its script, under the same key. members
    // is pasted straight after the quest type and so has to begin with a comma. headers lands
    // between the section name and the blank line before the text; one that begins with a line
    // break closes the headers itself and adds to the body instead, as "\n<<grant_item milk>>"
    // does.
    void AddQuest(const std::string& day, const std::string& key, const std::string& type, const std::string& members = "",
                  const std::string& headers = "") const {
        Content.Write(fmt::format("{}/Quests/{}.json", day, key),
                      fmt::format(R"({{"selectedQuests": [{{"questKey": "{}", "npc": "Mirra", "questType": "{}" {}}}]}})", key,
                                  type, members));
        Content.Write(fmt::format("{}/Quests/{}.narrel", day, key),
                      fmt::format("[{0}]\n{1}\nhola #line:{0}_desc\n", key, headers));
    }
    void AddRelay(const std::string& day, const std::string& key) const {
        AddQuest(day, key, "Relay", "", fmt::format("tv: any\ntv_channel: {0}\n\nhola #line:channel_name_{0}", key));
    }
    void AddBulletin(const std::string& day, const std::string& key) const {
        AddQuest(day, key, "Bulletin", "",
                 fmt::format("bulletin: any\nbulletin_section: {0}\n\nhola #line:bulletin_section_{0}", key));
    }
    // Each is a new run of the program.
    WorldService Start(int daysAhead = 0, const std::string& from = "new") const {
        // The fixed seed keeps runs comparable. from picks the prepared progress for a learner who
        // has none stored yet; for one who has, the stored progress wins, as the tests with
        // "close" and "regular" rely on.
        return WorldService(
            {.Content = Content.Path, .Progress = Progress.Path, .From = from, .DaysAhead = daysAhead, .Seed = 1});
    }

    static std::vector<std::string> QuestsOf(const Json& content) {
        std::vector<std::string> quests;
        for (const auto& quest : content["selectedQuests"].Items()) quests.push_back(quest["questInstanceId"].Text());
        EXPECT_EQ(content["narrelProject"]["questProjectsBase64"].Members().size(), quests.size());
        return quests;
    }
    // members must not be empty, because the template has already written a comma before it.
    static Json Action(const std::string& type, const std::string& members) {
        return Json::Parse(
            fmt::format(R"({{"type": "{}", "clientCreatedAt": "now", "payload": {{"timezone": "UTC", "courseId": "es-en",
                                           "learningLanguage": "es", "fromLanguage": "en", {}}}}})",
                        type, members));
    }
    static Json CatAction(const std::string& type, const std::string& result = "full",
                          const std::string& instance = "day-1-cat") {
        return Action(type,
                      fmt::format(R"("questId": "cat", "questInstanceId": "{}", "questType": "topical", "questResult": "{}")",
                                  instance, result));
    }
    // count is pasted in as raw JSON and not as a string, which lets a test send null or a
    // negative number.
    static Json GemAction(const std::string& type, const std::string& count, const std::string& box = "day-1-box-1") {
        return Action(type, fmt::format(R"("gemsActionPayload": {{"gemId": "{}", "obtainedGems": {}}})", box, count));
    }
    static Json StepAction(const std::string& step) {
        return Action("onboarding_step_updated", R"("onboardingStep": ")" + step + '"');
    }

    TemporaryFolder Content, Progress;
};

TEST_F(WorldServiceTest, AQuestOnlyMovesForwardAndPaysOnce) {
    Start().Content(7, {});
    const auto entryAfter = [&](const std::string& id, const Json& action) {
        return Start().Act(7, id, action)["statePatch"]["quests"]["entries"].At(0);
    };
    EXPECT_EQ(entryAfter("a", CatAction("quest_acquired"))["state"].Text(), "acquired");
    EXPECT_EQ(entryAfter("b", CatAction("quest_retry"))["state"].Text(), "accepted");
    // The id "b" is sent a second time and the count stays at 1, while the new id "c" raises it to
    // 2: a repeated id is not applied again.
    EXPECT_EQ(entryAfter("b", CatAction("quest_retry"))["retryCount"].Integer(), 1);
    EXPECT_EQ(entryAfter("c", CatAction("quest_retry"))["retryCount"].Integer(), 2);
    EXPECT_EQ(entryAfter("d", CatAction("quest_acquired"))["state"].Text(), "accepted");

    const auto paid = Start().Act(7, "e", CatAction("quest_completed"));
    EXPECT_EQ(paid["xpAwarded"].Integer(), 20);
    // The repeat gets the very answer of the first time, 20 XP included, so a client that lost the
    // reply can ask again. A new id for the finished quest earns 0.
    EXPECT_EQ(Start().Act(7, "e", CatAction("quest_completed")).Print(), paid.Print());
    EXPECT_EQ(Start().Act(7, "f", CatAction("quest_completed", "failed"))["xpAwarded"].Integer(), 0);
    EXPECT_EQ(entryAfter("g", CatAction("quest_retry")).Print(),
              R"({"questKey":"cat","questInstanceId":"day-1-cat","state":"completed","retryCount":2,"result":"full"})");

    // The learner has progress by now, so "regular" must not replace it. This state is read after
    // "f" and "g" and still equals the patch of "e", so those two changed none of the compared
    // parts.
    const auto state = Start(0, "regular").State(7);
    const auto& patch = paid["statePatch"];
    EXPECT_EQ(state["worldScore"].Number(), 10);
    EXPECT_EQ(patch["worldScore"].Number(), 10);
    EXPECT_EQ(state["friendship"].Print(), R"({"scores":[{"npcKey":"mirra","score":10}]})");
    for (const auto* part : {"friendship", "quests"}) EXPECT_EQ(state[part], patch[part]) << part;
    for (const auto* value : {"gems", "totalXp"}) EXPECT_EQ(state["learnerState"][value], patch["learnerState"][value]) << value;
}

TEST_F(WorldServiceTest, ALevelsGemsComeWithTheQuestThatReachesIt) {
    Content.Write("Progress/close.json", R"({"version": 1, "worldScore": 90})");
    // This call stores the progress made from "close"; the next service is started with "new" and
    // must still find the score of 90. The quest adds 10, which makes 100, and the 55 gems
    // expected in its answer include those of the level.
    Start(0, "close").Content(7, {});
    EXPECT_EQ(Start().Act(7, "a", CatAction("quest_completed"))["statePatch"]["learnerState"]["gems"].Integer(), 5 + 50);
}

TEST_F(WorldServiceTest, ARefusedActionSaysWhyAndChangesNothing) {
    auto world = Start();
    world.Content(7, {});
    const auto before = world.State(7);
    // The statuses follow a pattern: 422 for a malformed request or a value that isn't accepted,
    // 404 for a thing that isn't known, 409 for a request that asks for more than is left.
    const std::tuple<Json, int, std::string> cases[] = {
        {Json::List(), 422, "\"type\""},
        {CatAction("quest_abandoned"), 422, "quest_abandoned"},
        {Json(CatAction("quest_accepted")).Set("payload", nullptr), 422, "\"timezone\""},
        {CatAction("quest_completed", "none"), 422, "'none'"},
        {CatAction("quest_completed", "full", "day-2-cat"), 404, "day-2-cat"},
        {GemAction("gem_box_acquired", "null", "elsewhere"), 404, "elsewhere"},
        {GemAction("gems_acquired", "-1"), 422, "obtainedGems"},
        {GemAction("gems_acquired", "7"), 409, "left"},
        {StepAction("somewhere"), 404, "somewhere"},
    };
    // The rows share one id: if a refused action were remembered under it, the next row would get
    // a stored answer instead of its own refusal.
    for (const auto& [action, status, reason] : cases)
        EXPECT_THAT([&] { world.Act(7, "same", action); },
                    testing::Throws<Refusal>(testing::AllOf(testing::Field(&Refusal::Status, status),
                                                            testing::Property(&Refusal::what, testing::HasSubstr(reason)))));
    EXPECT_THROW(world.Act(8, "other", CatAction("quest_accepted")), Refusal);  // it wasn't served to that learner
    EXPECT_EQ(world.State(7), before);
}

TEST_F(WorldServiceTest, ABoxGivesNoMoreGemsThanItHoldsAndEachDayBringsNewOnes) {
    auto world = Start();
    // The size of the box is read from the state. Each gem then gets an id of its own, since a
    // repeated id would not count again.
    const auto count = world.State(7)["gemState"]["gemBoxes"].At(0)["gemCount"].Integer();
    for (int gem = 0; gem < count; ++gem) world.Act(7, std::to_string(gem), GemAction("gems_acquired", "1"));
    EXPECT_THROW(world.Act(7, "more", GemAction("gems_acquired", "1")), Refusal);
    EXPECT_EQ(world.State(7)["learnerState"]["gems"].Integer(), 120 + count);
    EXPECT_EQ(world.State(7)["gemState"]["gemBoxes"].At(0)["state"].Text(), "acquired");

    const auto tomorrow = Start(1).State(7)["gemState"]["gemBoxes"].Items();
    EXPECT_EQ(tomorrow.size(), 3u);
    for (const auto& box : tomorrow) EXPECT_EQ(box["state"].Text(), "available");
}

TEST_F(WorldServiceTest, DaysRepeatWithNewInstancesAndOlderOnesStayValid) {
    EXPECT_THAT(QuestsOf(Start().Content(7, {})), ElementsAre("day-1-cat"));
    // Five days later the learner is on day 2, not on day 6: days without a visit aren't counted.
    // Nor does a clock that is put back take the day back.
    EXPECT_THAT(QuestsOf(Start(5).Content(7, {})), ElementsAre("day-2-dog"));
    EXPECT_THAT(QuestsOf(Start().Content(7, {})), ElementsAre("day-2-dog")) << "a clock that is put back";

    // The request names the day the client believes it is on. The first call goes from 2 to 3; at
    // the second the 2 no longer matches, so the count stays at 3 and a resent request skips no
    // day.
    const auto advance = Json::Parse(R"({"expectedActiveDayCount": 2})");
    for (int again = 0; again < 2; ++again) EXPECT_EQ(Start().AdvanceDay(7, advance)["activeDayCount"].Integer(), 3);
    // With two day folders, day 3 uses Days/1 again but gives its quest a new instance id. The old
    // and the new instance are then paid 20 XP each.
    EXPECT_THAT(QuestsOf(Start().Content(7, {})), ElementsAre("day-3-cat"));
    for (const auto* instance : {"day-1-cat", "day-3-cat"})
        EXPECT_EQ(Start().Act(7, instance, CatAction("quest_completed", "full", instance))["xpAwarded"].Integer(), 20);

    EXPECT_THAT(QuestsOf(Start().ForcedContent(7, Json::Parse(R"({"forcedQuestKeys": ["dog"]})"))), ElementsAre("day-3-dog"));
    EXPECT_THAT(QuestsOf(Start(1).Content(8, {})), ElementsAre("day-2-dog"));
}

TEST_F(WorldServiceTest, AQuestIsServedWhenAllThatItNeedsIsUnlocked) {
    // The errand asks for milk, and milk is sold by the shop "mart"; this link is what ties the
    // errand to building_kivomart below.
    Content.Write("EveryDay/Items.json", R"({"contentConfig": {"inventoryBank": {"items": [{"key": "milk"}]},
                                             "shopCatalog": {"shops": [{"key": "mart", "items": ["milk"]}]}}})");
    Content.Write("EveryDay/Platform/Items.narrel",
                  "[items]\n\nhola #line:item_name_milk\nhola #line:item_desc_milk\nhola #line:shop_title_mart\n");
    AddQuest("Days/1", "errand", "Transactional", R"(, "items": ["milk"])", "\n<<grant_item milk>>");
    AddRelay("Days/1", "news");
    AddBulletin("Days/1", "notice");
    AddQuest("Days/1", "picnic", "Topical", R"(, "needs": ["building_park"])");
    AddQuest("Days/1", "visit", "Topical", "", "npc: Yarro\n");
    const auto servedWith = [&](Json::List ids) {
        return QuestsOf(Start().Content(7, Json::Object{{"availableContentIds", std::move(ids)}}));
    };

    // An empty list unlocks nothing, not even Mirra for the cat quest. A request without the list,
    // as other tests send, doesn't hold that quest back.
    EXPECT_THAT(servedWith({}), IsEmpty());
    const std::pair<const char*, const char*> cases[] = {{"building_kivomart", "day-1-errand"},
                                                         {"building_tv", "day-1-news"},
                                                         {"building_bulletin_board", "day-1-notice"},
                                                         {"building_park", "day-1-picnic"},
                                                         {"character_yarro", "day-1-visit"}};
    for (const auto& [id, quest] : cases) EXPECT_THAT(servedWith({"character_mirra", id}), ElementsAre("day-1-cat", quest));
}

TEST_F(WorldServiceTest, AShopOpensOnceItsKeeperHasMovedIn) {
    Content.Write("Days/1/Shops/hats.json", R"({"shops": [{"shopKey": "hats", "shop": "clothing_shop", "npc": "Tamsel"}],
                                               "contentConfig": {"shopCatalog": {"shops": [{"key": "clothing_shop"}]}}})");
    Content.Write("Days/1/Shops/hats.narrel", "[hats]\n\nhola #line:shop_title_clothing_shop\n");
    for (const auto& [id, count] : {std::pair("character_mirra", 0u), {"character_tamsel", 1u}}) {
        const auto content = Start().Content(7, Json::Object{{"availableContentIds", Json::List{Json(id)}}});
        EXPECT_EQ(content["shops"].Items().size(), count) << id;
        EXPECT_EQ(content["narrelProject"]["shopProjectsBase64"].Members().size(), count) << id;
    }
}

TEST_F(WorldServiceTest, ShowsAndNoticesOfQuestsThatAreNotServedAreDistractors) {
    AddRelay("Days/1", "news");
    AddBulletin("Days/1", "notice");
    AddRelay("Days/2", "match");
    AddBulletin("Days/2", "sale");
    // The word means something else on each day, so the hint tells whose list was used: a line
    // from day 2 must say "howdy" even when it is served on day 1.
    Content.Write("Days/1/Words/Day.txt", "hola = hi\n");
    Content.Write("Days/2/Words/Day.txt", "hola = howdy\n");

    const auto content = Start().Content(7, Json::Parse(R"({"availableContentIds": ["character_mirra", "building_tv"]})"));
    const auto& project = content["narrelProject"];
    const auto keysOf = [&](const char* member) {
        std::vector<std::string> keys;
        for (const auto& script : project[member].Members()) keys.push_back(script.Name);
        return keys;
    };
    EXPECT_THAT(QuestsOf(content), ElementsAre("day-1-cat", "day-1-news"));
    EXPECT_THAT(keysOf("tvDistractorProjectsBase64"), ElementsAre("match"));
    // The notice belongs to today, but its board isn't unlocked, so it joins the other day's sale.
    // The news is served as a quest and is therefore missing among the shows above.
    EXPECT_THAT(keysOf("bulletinDistractorProjectsBase64"), ElementsAre("sale", "notice"));
    EXPECT_EQ(project["localization"]["hints"]["line:match_desc"]["tokens"].At(0)["h"].Text(), "howdy");
}

TEST_F(WorldServiceTest, TheTutorialIsServedUntilItsLastStep) {
    AddRelay("Tutorial", "hello");
    Content.Write("Tutorial/Flow.json",
                  R"({"onboardingFlow": {"steps": [{"key": "intro"}, {"key": "town"}, {"key": "complete"}]}})");
    const auto request = Json::Parse(R"({"availableContentIds": ["character_mirra"]})");
    EXPECT_THAT(QuestsOf(Start().Content(7, request)), ElementsAre("tutorial-hello"));
    // The steps arrive out of order: "intro" stands before "town" in the flow, so it is accepted
    // without moving the learner back.
    for (const auto* step : {"town", "intro"}) Start().Act(7, step, StepAction(step));
    EXPECT_EQ(Start().State(7)["onboardingStep"].Text(), "town");
    EXPECT_THAT(QuestsOf(Start(1).Content(7, request)), ElementsAre("tutorial-hello"));

    // The clock has gone on during the tutorial, so the learner enters the days at day 2 and not
    // at day 1.
    Start(1).Act(7, "last", StepAction("complete"));
    const auto content = Start(1).Content(7, request);
    EXPECT_THAT(QuestsOf(content), ElementsAre("day-2-dog"));
    EXPECT_FALSE(content["onboardingFlow"].HasValue());
}

TEST_F(WorldServiceTest, AnUnreadableProgressFileIsSetAside) {
    int number = 0;
    // The first text is cut off before its closing brace, the second is valid JSON without a
    // version. After either, the learner starts afresh with 120 gems.
    for (const std::string text : {R"({"version": 1, "gems": 9)", "{}"}) {
        Progress.Write("learner-7.json", text);
        EXPECT_EQ(Start().State(7)["learnerState"]["gems"].Integer(), 120);
        // The old text is kept unchanged under a rising number, unreadable-1 and then
        // unreadable-2, so the second bad file doesn't overwrite the first.
        EXPECT_EQ(ReadFile(fmt::format("{}/learner-7.json.unreadable-{}", Progress.Path, ++number)), text);
    }
}

}  // namespace
