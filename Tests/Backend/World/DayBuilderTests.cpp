/*
 * Checks that the real days have no problems and, with a tiny day in a temporary folder, what
 * DayBuilder reports for each kind of mistake. WrittenDay writes files that build without
 * problems; a test then adds, replaces or removes some, builds again and compares the reports.
 * Where the whole list is compared, an extra report fails the test too, so the basic files have to
 * stay free of problems. Reports name a path below the data folder and often a line, so line
 * breaks inside the literals matter.
 */
#include "Storage/Files.h"
#include "World/DayBuilder.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

namespace {

using testing::ElementsAre;
using testing::EndsWith;
using testing::IsEmpty;
using testing::StartsWith;

TEST(DayBuilder, NoDayHasProblems) {
    const auto count = std::ssize(DayBuilder::FindDays("Assets/Backend"));
    // Without this, finding no days at all would pass, as the loop would have nothing to check.
    ASSERT_GT(count, 0);
    for (int day = 1; day <= count; ++day) EXPECT_THAT(DayBuilder::ForDay("Assets/Backend", day).Problems(), IsEmpty());
}

// The real vocabulary with a small day of its own.
class WrittenDay : public testing::Test {
protected:
    WrittenDay() {
        // The real vocabulary decides which characters, commands, scenes and tags the cases below
        // may treat as known.
        Write("Vocabulary.json", ReadFile("Assets/Backend/Vocabulary.json").value());
        Write("EveryDay/Items.json", R"({"contentConfig": {"inventoryBank": {"items": [
            {"key": "hat", "descriptors": [{"key": "color", "values": ["red"]}]}]}}})");
        // Other files call for tagged lines like these: learningLanguage "es" needs
        // language_name_es, and a test below that changes it to "fr" gets language_name_fr
        // reported as absent.
        Write("EveryDay/Platform/Items.narrel",
              "[items]\n\nhola #line:item_name_hat\nhola #line:item_desc_hat\nhola #line:item_descriptor_red\n"
              "hola #line:npc_name_mirra\nhola #line:language_name_es\n");
        Write("PlayerState.json", R"({"profile": {"learningLanguage": "es"}})");
        // The only glossary, and hola its only word, so any other word in a script is reported as
        // lacking a translation.
        Write("EveryDay/Words/Common.txt", "hola = hello\n");
        Write("Days/1/Day.json", R"({"selectedQuests": [{"questKey": "cat", "npc": "mirra", "questType": "topical"}]})");
        Write("Days/1/Quests/cat.narrel", "[cat]\n\nhola #line:cat_desc\n");
    }
    ~WrittenDay() override { std::filesystem::remove_all(_data); }

    void Write(const std::string& file, const std::string& text) { WriteFile(_data / file, text); }
    // Reads the files anew on each call, so a test can change them and build again. The result
    // does not follow later changes.
    DayBuilder Build() const { return {_data, DayBuilder::FoldersOfDay(_data, 1)}; }

    const std::filesystem::path _data = std::filesystem::temp_directory_path() / ("day-builder-" + std::to_string(::getpid()));
};

TEST_F(WrittenDay, MistakesInScriptsNameTheirFileAndLine) {
    const std::pair<std::string, std::string> cases[] = {
        {"npc: mirra\nMirra: hola", "3: unknown header 'Mirra'; the dialogue begins after an empty line"},
        {"npc: mira", "2: unknown character 'mira'"},
        {"priority: high", "2: expected a whole number"},
        {"tags: shuffle", "2: unknown node tag 'shuffle'"},
        {"conditions: $quest_state__dog == 2", "2: unknown quest 'dog'"},
        {"conditions: $friendship__Mirra > 0", "2: unknown character 'Mirra'"},
        {"items: hat|color=red,size=big", "2: item 'hat' has no descriptor 'size=big'"},
        {"tv_channel: news", "2: expected a line tagged #line:channel_name_news"},
        {"tags: entry_point", "1: an entry point needs exactly one"},
        {"tags: shop_menu", "1: a node tagged 'shop_menu' needs the header 'shop'"},
        {"npc: mirra\ntags: give_item\n\n> hat|color=red\n> other\n> cap", "7: unknown item 'cap'"},
        {"\nMira: hola", "3: unknown character 'Mira'"},
        {"\nMirra: hola #emote:dance", "3: unknown emote 'dance'"},
        {"\nhola #emote:wave", "3: an emote needs a speaker"},
        {"\nhola #title", "3: unknown line tag 'title'"},
        {"\nhola gato", "3: expected a translation of: gato"},
        {"\n<<accept_quest dog>>", "3: unknown quest 'dog'; expected one of: cat"},
        {"\n<<complete_quest cat fine>>", "3: unknown result 'fine'"},
        {"\n<<grant_item hat|color=blue>>", "3: item 'hat' has no descriptor 'color=blue'"},
        {"\n<<load_scene 9>>", "3: unknown scene '9'"},
        {"\n<<complete_onboarding_step hello>>", "3: unknown step 'hello'"},
        {"\n> hola <<if has_item(\"cap\")>>", "3: unknown item 'cap'"},
        {"npc: mirra\ntags: speaking_exercise\n\n> fail", "1: a speaking exercise belongs in the script of a quest"},
    };
    for (const auto& [script, problem] : cases) {
        Write("Days/1/Platform/Test.narrel", "[test]\n" + script);
        // Exactly one report is allowed, which shows that a mistake does not set off others.
        // StartsWith leaves room for more text after the part given here.
        EXPECT_THAT(Build().Problems(), ElementsAre(StartsWith("Days/1/Platform/Test.narrel:" + problem))) << script;
    }
}

TEST_F(WrittenDay, OneMistakeInALineDoesNotHideTheNext) {
    Write("Days/1/Platform/Test.narrel",
          "[test]\ntags: loud quick\nconditions: $quest_state__dog == 2 && $mood == 1\n\n<<complete_quest dog fine>>\n");
    const std::string place = "Days/1/Platform/Test.narrel:";
    EXPECT_THAT(Build().Problems(),
                ElementsAre(StartsWith(place + "2: unknown node tag 'loud'"), StartsWith(place + "2: unknown node tag 'quick'"),
                            StartsWith(place + "3: unknown quest 'dog'"), StartsWith(place + "3: unknown variable '$mood'"),
                            StartsWith(place + "5: unknown quest 'dog'"), StartsWith(place + "5: unknown result 'fine'")));
}

TEST_F(WrittenDay, MistakesInOtherFilesNameThem) {
    Write("Days/1/Words/Test.txt", "// Animals\ngato\n");
    Write("Days/1/Words.txt", "");
    Write("Days/1/Quest/dog.narrel", "");
    Write("Days/1/Quests/cat.png", "");
    Write("Days/1/Quests/dog.answers", "");
    // No report is expected for this one: a file whose name begins with a dot is passed over.
    Write("Days/1/.draft", "");
    Write("Days/1/Dog.json", R"({"selectedQuests": [
        {"questKey": "dog", "titlePrefix": "\"}, [",
         "NPC": "mira", "questType": "Read", "items": ["hat",
                                                       "cap"], "reeding": "note"},
        {"questKey": "cat", "npc": "mirra", "questType": "Read", "cefrLevel": 1}],
      "items": [],
      "contentConfig": {"inventoryBank": {"items": [{"key": "hat"}]}}})");
    EXPECT_THAT(
        Build().Problems(),
        testing::UnorderedElementsAre(
            "Days/1/Words/Test.txt:2: expected 'word = translation'", "Days/1/Words.txt: expected word lists in the folder Words",
            StartsWith("Days/1/Quest/dog.narrel: expected scripts in a folder"),
            "Days/1/Quests/cat.png: nothing reads such a file here",
            "Days/1/Quests/dog.answers: there is no script beside it that these answers are for",
            StartsWith("Days/1/Dog.json:4: selectedQuests[0].reeding: unknown member; expected one of: "),
            StartsWith("Days/1/Dog.json:6: items: unknown member"),
            "Days/1/Dog.json:5: selectedQuests[1].cefrLevel: expected a text, found a whole number",
            "Days/1/Dog.json:2: there is no script Quests/dog.narrel", StartsWith("Days/1/Dog.json:3: unknown character 'mira'"),
            StartsWith("Days/1/Dog.json:4: unknown item 'cap'"),
            "Days/1/Dog.json:2: expected a line tagged #line:dog_desc somewhere",
            "Days/1/Dog.json:5: the quest 'cat' is listed already, at Days/1/Day.json:1",
            "Days/1/Dog.json:7: the item 'hat' is listed already, at EveryDay/Items.json:2"));

    Write("Days/1/Dog.json", "{\"shops\": [\n\n}");
    EXPECT_THAT(Build().Problems(), testing::Contains(StartsWith("Days/1/Dog.json:3: column 1: expected")));
}

TEST_F(WrittenDay, WhatALearnerWouldMissIsAskedFor) {
    // The entry without a level may have an unlock without an unlockLineId. At level 1 the same is
    // reported for b, while c names a line that no script has.
    Write("PlayerState.json", R"({"profile": {"learningLanguage": "fr"}, "worldLevels": [
        {"unlocks": [{"unlockId": "a"}]},
        {"level": 1, "unlocks": [{"unlockId": "b"}, {"unlockId": "c", "unlockLineId": "unlock_c"}]}]})");
    // With its only glossary gone, the day gets a single report instead of one for each line.
    std::filesystem::remove(_data / "EveryDay/Words/Common.txt");
    EXPECT_THAT(Build().Problems(),
                testing::UnorderedElementsAre(StartsWith("no line has a translation"),
                                              StartsWith("PlayerState.json:3: a new level shows what it unlocks"),
                                              "PlayerState.json:3: expected a line tagged #line:unlock_c somewhere",
                                              "PlayerState.json:1: expected a line tagged #line:language_name_fr somewhere"));
}

TEST_F(WrittenDay, EachSpeakingNodeNeedsATalkThatFitsIt) {
    const auto writeNode = [&](const std::string& headers, const std::string& lastOption = "> fail\n") {
        Write("Days/1/Quests/cat.narrel",
              "[cat]\n\nhola #line:cat_desc\nhola #line:shop_title_mart\n<<complete_quest cat full>>\n"
              "[talk]\nnpc: mirra\ntags: speaking_exercise\n" +
                  headers + "\nhola\n> yes\n> no\n" + lastOption);
    };
    // Here the talk is absent as well, so the list is only searched for the report about the
    // option.
    writeNode("", "");
    EXPECT_THAT(Build().Problems(), testing::Contains(EndsWith("6: a speaking exercise needs the option '> fail'")));
    writeNode("");
    EXPECT_THAT(Build().Problems(),
                ElementsAre("Days/1/Quests/cat.narrel:6: expected a talk in Conversations with \"node\": \"talk\""));
    // Conclusions count the options from 0: yes is 0 and no is 1. The option fail is not one of
    // them, so 2 is refused.
    Write("Conversations/talk.json", R"({"node": "talk", "steps": [{"answers": [
        {"heers": ["hola"], "conclusion": 0},
        {"hears": ["ola"], "conclusion": 2},
        {"says": ["hola"]}]}]})");
    EXPECT_THAT(Build().Problems(),
                ElementsAre("Conversations/talk.json:3: the node 'talk' has no option for the conclusion 2; the first is 0",
                            StartsWith("Conversations/talk.json:2: steps[0].answers[0].heers: unknown member"),
                            "Conversations/talk.json:3: expected a translation of: ola",
                            "Conversations/talk.json:4: the answer has no conclusion and leads to no step"));

    std::filesystem::remove(_data / "Conversations/talk.json");
    Write("Days/1/Shop.json", R"({"contentConfig": {"shopCatalog": {"shops": [{"key": "mart", "items": ["hat"]}]}}})");
    // With the header shop, the node needs the file of orders for the learning language, es,
    // instead of a talk of its own.
    writeNode("shop: mart\n");
    EXPECT_THAT(Build().Problems(),
                ElementsAre("Days/1/Quests/cat.narrel:6: nobody can order here: expected Conversations/Orders/es.json"));
    // The order for the hat is now understood, but hats have a color, and the question for it is
    // still absent. The report names the shop that sells the hat.
    Write("Conversations/Orders/es.json", R"({"items": [{"key": "hat", "hears": ["hola"]}]})");
    EXPECT_THAT(Build().Problems(),
                ElementsAre("Days/1/Shop.json:1: expected the question for the color of 'hat' in Conversations/Orders/es.json"));
}

TEST_F(WrittenDay, WhoCannotSpeakCanFinishEachQuest) {
    Write("Conversations/talk.json", R"({"node": "talk", "steps": [{"answers": [{"conclusion": 0}]}]})");
    // The quest is completed only under the option yes, so a learner who has to take fail would
    // never finish it. The report names the place where the quest is listed.
    const std::string talk =
        "[talk]\nnpc: mirra\ntags: speaking_exercise\n\nhola\n> yes\n    <<complete_quest cat full>>\n> fail\n";
    Write("Days/1/Quests/cat.narrel", "[cat]\n\nhola #line:cat_desc\n" + talk);
    EXPECT_THAT(Build().Problems(),
                ElementsAre(StartsWith("Days/1/Day.json:1: the quest 'cat' needs a way for those who can't")));
}

TEST_F(WrittenDay, AShowMustBeFitToServeAsADistractor) {
    Write("Days/1/Day.json", R"({"selectedQuests": [{"questKey": "cat", "npc": "mirra", "questType": "relay"}]})");
    // Names two channels and uses pets in the cat node, so that a show with the channel news makes
    // a second one.
    const std::string notices =
        "[cat]\ntv_channel: pets\n\nhola #line:cat_desc\nhola #line:channel_name_pets\nhola #line:channel_name_news\n";
    const std::pair<std::string, std::string> cases[] = {
        {"", "needs exactly one node with the header 'tv'"},
        {"[one]\ntv: any\n\nhola\n[two]\ntv: any\n\nhola\n", "needs exactly one node with the header 'tv'"},
        {"[show]\ntv: any\ntv_channel: news\n\nhola\n", "only one channel"},
        {"[show]\ntv: any\n\n<<go cat>>\n", "holds only lines"},
        {"[show]\ntv: any\n\n<<set $seen = true>>\n", "holds only lines"},
        {"[show]\ntv: any\nquest_key: cat\n\nhola\n", "holds only lines"},
    };
    for (const auto& [script, problem] : cases) {
        // Declares $seen, so that the case with <<set>> fails for changing a variable in a show
        // and not for using an unknown one.
        Write("Days/1/Quests/cat.narrel", "$seen = false\n" + notices + script);
        EXPECT_THAT(Build().Problems(), testing::Contains(testing::HasSubstr(problem))) << script;
    }
}

TEST_F(WrittenDay, TheNearestGlossaryWins) {
    // The brackets hold a reading, which turns up as "r" in the hint.
    Write("Days/1/Words/All.txt", "hola [ola] = hi\n");
    // Named after the script cat, and used for that script only.
    Write("Days/1/Words/cat.txt", "hola = miaow\n");
    Write("Days/1/Platform/Test.narrel", "[test]\n\nhola\n");
    const auto day = Build();
    EXPECT_THAT(day.Problems(), IsEmpty());
    const auto hintOf = [&](const char* id) {
        return day.Content()["narrelProject"]["localization"]["hints"][id]["tokens"].At(0);
    };
    // The same word gets three hints: the shared script has the shared glossary, a script of the
    // day has the day's, and cat has its own.
    EXPECT_EQ(hintOf("line:item_name_hat")["h"].Text(), "hello");
    EXPECT_EQ(hintOf("line:test_1").Print(), R"({"t":"hola","n":1,"h":"hi","r":"ola"})");
    EXPECT_EQ(hintOf("line:cat_desc")["h"].Text(), "miaow");

    // Without the day's list, the script falls back to the shared glossary.
    std::filesystem::remove(_data / "Days/1/Words/All.txt");
    EXPECT_EQ(Build().Content()["narrelProject"]["localization"]["hints"]["line:test_1"]["tokens"].At(0)["h"].Text(), "hello");
}

TEST_F(WrittenDay, JsonFilesAddUpAndKeepTheirKeywords) {
    Write("Days/1/More.json", R"({"contentConfig": {"inventoryBank": {"items": [{"key": "cap"}]}},
                                  "narrelProject": {"localization": {"keywords": {"cap": {"prompt": "the cap"}}}}})");
    const auto content = Build().Content();
    // The lists are joined, not replaced: hat from EveryDay and cap from this file.
    EXPECT_EQ(content["contentConfig"]["inventoryBank"]["items"].Items().size(), 2u);
    const auto& payload = content["narrelProject"];
    EXPECT_EQ(payload["localization"]["keywords"]["cap"]["prompt"].Text(), "the cap");
    // The keywords from the file stand beside the compiled strings and programs; neither side
    // replaces the other.
    EXPECT_EQ(payload["localization"]["strings"]["line:cat_desc"].Text(), "hola");
    EXPECT_FALSE(payload["platformProjectBase64"].Text().empty());
    EXPECT_FALSE(payload["questProjectsBase64"]["cat"].Text().empty());
}

}  // namespace
