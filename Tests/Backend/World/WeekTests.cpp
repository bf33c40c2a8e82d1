// The real days as a whole: their size, their pace, and that between them they use all that the world can do.
#include "Narrel/NarrelProgram.h"
#include "Narrel/NarrelText.h"
#include "Records/TextCase.h"
#include "Storage/Files.h"
#include "Web/Base64.h"
#include "World/DayBuilder.h"
#include "World/QuestSelection.h"
#include "World/WorldService.h"

#include <fmt/format.h>
#include <gmock/gmock.h>
#include <gtest/gtest.h>

namespace {

using Names = std::set<std::string>;
using testing::IsSupersetOf;

const std::filesystem::path BackendData = "Assets/Backend";

Json ReadJsonFile(const std::filesystem::path& file) { return Json::Parse(ReadFile(file).value()); }

std::vector<DayBuilder> CompileDays() {
    std::vector<DayBuilder> days;
    // The shared folder is part of each day, so what it holds counts for all of them. The tutorial
    // is not added here.
    for (const auto& day : DayBuilder::FindDays(BackendData))
        days.emplace_back(BackendData, std::vector<std::string>{DayBuilder::SharedFolder, day});
    return days;
}

// Unlocks add up over the levels. If levels need 0, 10 and 20 points, a score of 10 gives the
// unlocks of the first two.
Json::List UnlocksAt(const Json& levels, double score) {
    Json::List ids;
    for (const auto& level : levels.Items())
        if (level["requiredWorldScore"].Number() <= score)
            for (const auto& unlock : level["unlocks"].Items()) ids.push_back(unlock["unlockId"]);
    return ids;
}

Json::List QuestsWithinReach(const DayBuilder& day, const Json::List& unlocks) {
    // A copy, so erasing from it leaves the day's content as it was.
    auto quests = day.Content()["selectedQuests"].Items();
    std::erase_if(quests, [&](const Json& quest) { return !IsWithinReach(day, quest, unlocks); });
    return quests;
}

bool IsChat(const Json& quest) { return quest["questType"].Text() == "Association" || quest["questType"].Text() == "Choice"; }

// What compiled days use, by kind: "command", "function", "node tag", "quest type" and so on.
class Usage {
public:
    // Can be called for one content after another; the names gather in the same sets. Characters
    // are put in lower case to match the vocabulary, while quest types stay as they are written.
    void Add(const Json& content) {
        for (const auto& quest : content["selectedQuests"].Items()) {
            _names["quest type"].insert(quest["questType"].Text());
            _names["role"].insert(LowerCase(quest["npc"].Text()));
        }
        for (const auto& shop : content["shops"].Items()) {
            _names["shop"].insert(shop["shop"].Text());
            _names["role"].insert(LowerCase(shop["npc"].Text()));
        }
        for (const auto& [member, value] : content["narrelProject"].Members()) {
            // A member in the singular holds one encoded program, one in the plural an object of
            // them, as questProjectsBase64 does with a program for each quest. No name can have
            // both endings.
            if (member.ends_with("ProjectBase64")) AddProgram(value);
            if (member.ends_with("ProjectsBase64"))
                for (const auto& project : value.Members()) AddProgram(project.Value);
        }
    }
    // A kind that was never seen gives an empty set, so the check fails and lists the names
    // instead of throwing.
    const Names& operator[](const std::string& kind) { return _names[kind]; }

private:
    void AddProgram(const Json& encoded) {
        for (const auto& node : Decode(DecodeBase64(encoded.Text())).Nodes) {
            for (const auto& [key, value] : node->Headers) _names["header " + key].insert(std::string(Trimmed(value)));
            for (const auto& step : node->Steps) AddStep(step);
            // Small talk with conditions might not be there when it is needed, so it does not
            // count. A fallback node without conditions must have the header npc.
            if (node->HasTag("fallback") && !node->FindHeader("conditions"))
                _names["small talk"].insert(*node->FindHeader("npc"));
            for (const char* tag : {"speaking_exercise", "give_item", "shop_menu", "shuffle_options"})
                if (node->HasTag(tag)) _names["node tag"].insert(tag);
        }
    }
    void AddStep(const NarrelStep::Any& step) {
        if (const auto* call = std::get_if<NarrelStep::Call>(&step)) _names["function"].insert(call->Function);
        if (const auto* command = std::get_if<NarrelStep::RunCommand>(&step)) {
            _names["command"].insert(command->Words.front());
            // Files the last word under the command: <<complete_quest cat full>> adds "full" to
            // "complete_quest". A command without arguments adds its own name, which is why
            // flashcard_round is expected among the values of flashcard_round.
            _names[command->Words.front()].insert(command->Words.back());
        }
    }

    std::map<std::string, Names> _names;
};

Names NamesOfMembers(const Json& object) {
    Names names;
    for (const auto& member : object.Members()) names.insert(member.Name);
    return names;
}

TEST(Week, TheDaysUseAllThatAScriptCanDoAndEverybodyHasARoleAndSmallTalk) {
    Usage used;
    // The tutorial is not one of the days that CompileDays builds, but what it uses counts too.
    used.Add(DayBuilder(BackendData, {DayBuilder::SharedFolder, DayBuilder::TutorialFolder}).Content());
    for (const auto& day : CompileDays()) used.Add(day.Content());

    const auto vocabulary = ReadJsonFile(BackendData / "Vocabulary.json");
    const auto valuesOf = [&](const char* type) {
        Names names;
        for (const auto& value : vocabulary["types"][type]["values"].Items()) names.insert(value.Text());
        return names;
    };
    auto neighbours = valuesOf("character");
    neighbours.erase("kivo");  // he guides, and asks for nothing
    Names counters;
    // The loop keeps the parsed file in a variable of its own, because its items must not outlive
    // it.
    for (const auto counterList = ReadJsonFile("Assets/World/Settings/Counters.json");
         const auto& counter : counterList["entries"].Items())
        counters.insert(counter["shopKey"].Text());

    // Most of these come from the vocabulary, so a command, function or result added there fails
    // this test until some day uses it.
    const std::pair<const char*, Names> expected[] = {
        {"command", NamesOfMembers(vocabulary["commands"])},
        {"function", NamesOfMembers(vocabulary["functions"])},
        {"quest type", valuesOf("quest type")},
        {"complete_quest", valuesOf("result")},
        {"small talk", valuesOf("character")},
        {"role", neighbours},
        {"shop", counters},
        // The screens that no command or type of quest stands for.
        {"node tag", {"speaking_exercise", "give_item", "shop_menu", "shuffle_options"}},
        {"header reading", valuesOf("reading")},
        {"flashcard_round", {"flashcard_round", "translate"}},
        {"load_scene", {"3"}},
    };
    // Days may use more than is expected; only names that are absent fail.
    for (const auto& [kind, names] : expected) EXPECT_THAT(used[kind], IsSupersetOf(names)) << kind;
}

TEST(Week, EachDayHasAFewQuestsAtEveryLevelAndEveryUnlockOpensOne) {
    const auto days = CompileDays();
    const auto levels = ReadJsonFile(BackendData / "PlayerState.json")["worldLevels"];
    // Counts over all days together, so an unlock is worth something if it opens a quest on any
    // one of them.
    const auto countQuests = [&](const Json::List& unlocks) {
        std::size_t count = 0;
        for (const auto& day : days) count += QuestsWithinReach(day, unlocks).size();
        return count;
    };
    for (const auto& level : levels.Items()) {
        // The score that just reaches the level, and so the fewest unlocks a learner can have
        // there.
        const auto unlocks = UnlocksAt(levels, level["requiredWorldScore"].Number());
        for (const auto& day : days) {
            SCOPED_TRACE(
                fmt::format("{} at level {}", day.Content()["contentProgress"]["templateId"].Text(), level["level"].Integer()));
            const auto quests = QuestsWithinReach(day, unlocks);
            const auto chats = std::ranges::count_if(quests, IsChat);
            // Three to seven tasks, not counting the chats, of which there are one to three.
            EXPECT_THAT(std::ssize(quests) - chats, testing::AllOf(testing::Ge(3), testing::Le(7)));
            EXPECT_THAT(chats, testing::AllOf(testing::Ge(1), testing::Le(3)));
            // A second task from the same character would join the list only when the learner believes to be done.
            Names givers;
            // The insertion fails if the character has already given a task that day. Chats may
            // repeat a character.
            for (const auto& quest : quests)
                if (!IsChat(quest)) EXPECT_TRUE(givers.insert(quest["npc"].Text()).second) << quest["questKey"].Text();
        }
    }

    // The largest score there is puts every level within reach.
    const auto everything = UnlocksAt(levels, std::numeric_limits<double>::max());
    for (const auto& id : everything) {
        // Unlocks that begin with gems_ need not open a quest, and what is there at score 0 was
        // never locked.
        if (id.Text().starts_with("gems_") || std::ranges::count(UnlocksAt(levels, 0), id) > 0) continue;
        auto others = everything;
        std::erase(others, id);
        // With this one unlock taken away, fewer quests must be within reach; an equal count would
        // mean that no quest needs it.
        EXPECT_LT(countQuests(others), countQuests(everything)) << id.Text();
    }
}

TEST(Week, ALearnerWhoDoesEverythingMeetsEveryQuestAndReachesTheLastLevelLateInTheWeek) {
    WorldService world({.Content = BackendData, .From = "regular"});  // as the tutorial leaves them
    const auto levels = world.State(7)["worldLevels"];
    const auto score = [&] { return world.State(7)["worldScore"].Number(); };
    Names played;
    int dayOfLastLevel = 0;
    for (int day = 1; day <= 7; ++day) {
        // Asked for once a day with the score of that moment, so a level reached during the day
        // opens its quests only on the next.
        const auto content = world.Content(7, Json::Object{{"availableContentIds", UnlocksAt(levels, score())}});
        for (const auto& quest : content["selectedQuests"].Items()) {
            const auto& key = *played.insert(quest["questKey"].Text()).first;
            // The id joins day and quest, such as 3-cat, so a quest that returns on another day is
            // a new act. The doubled braces below are fmt's way of writing single ones.
            world.Act(
                7, fmt::format("{}-{}", day, key),
                Json::Parse(fmt::format(
                    R"({{"type": "quest_completed", "clientCreatedAt": "now", "payload": {{"timezone": "UTC", "courseId": "es-en",
                    "learningLanguage": "es", "fromLanguage": "en", "questId": "{}", "questInstanceId": "{}",
                    "questType": "{}", "questResult": "full"}}}})",
                    key, quest["questInstanceId"].Text(), LowerCase(quest["questType"].Text()))));
        }
        // Keeps the first day on which the score suffices; 0 means not yet. The levels must be
        // listed with the highest last.
        if (dayOfLastLevel == 0 && score() >= levels.Items().back()["requiredWorldScore"].Number()) dayOfLastLevel = day;
        world.AdvanceDay(7, Json::Object{{"expectedActiveDayCount", day}});
    }
    // Also fails if the last level was never reached, as the day is then still 0.
    EXPECT_GE(dayOfLastLevel, 6);
    // Each day's list is read without the shared folder, and every quest on it must have been
    // offered in the seven days above.
    for (const auto& day : DayBuilder::FindDays(BackendData))
        for (const auto outline = DayBuilder::ReadOutline(BackendData, {day});
             const auto& quest : outline["selectedQuests"].Items())
            EXPECT_THAT(played, testing::Contains(quest["questKey"].Text()));
}

}  // namespace
