/*
 * Checks how spoken text is matched with the phrases of a script, and how a scripted talk answers.
 * The first test tries the matching alone, the next two play the breakfast talk from the asset
 * folder, and the last goes through the phrases of all scripts. A talk remembers what it has
 * heard, so tests that need a known state begin a new one.
 */
#include "Conversation/ConversationScripts.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

namespace {

TEST(SpokenTextTests, CaseAccentsPunctuationAndASlipAreForgiven) {
    // A slip is forgiven in a long word ("cancon") but not in a short one, where "van" and "pan"
    // are different words. "no" isn't found inside "nosotros", while 猫 is found in a text without
    // spaces. Nothing said, or a phrase of mere punctuation, matches nothing.
    const std::tuple<const char*, const char*, bool> cases[] = {{"¡Un CAFE, por favor!", "café", true},
                                                                {"buenos dias", "Buenos días", true},
                                                                {"la cancon", "la canción", true},
                                                                {"猫が好き", "猫", true},
                                                                {"nosotros", "no", false},
                                                                {"van", "pan", false},
                                                                {"la", "la flor", false},
                                                                {"", "pan", false},
                                                                {"pan", "…", false}};
    for (const auto& [said, phrase, isMentioned] : cases) EXPECT_EQ(SpokenText(said).Mentions(phrase), isMentioned) << said;
}

TEST(TalkTests, WhatIsNotUnderstoodGetsHelpAndInTheEndFails) {
    const ConversationScripts scripts("Assets/Backend");
    const auto talk = scripts.Begin({.Node = "horvik_breakfast_talk", .Character = "horvik", .Language = "es"});
    EXPECT_THAT(talk->Hear(SpokenText("patata")).Lines, testing::ElementsAre("¿Estás bien o estás mal?"));
    EXPECT_THAT(talk->Hear(SpokenText("No estoy bien")).Lines[0], testing::StartsWith("Vaya"));
    // Two silences in a row are borne and the third fails the talk. The "patata" before doesn't
    // count towards them, since an understood answer came between.
    for (int i = 0; i < 2; ++i) EXPECT_FALSE(talk->Hear(SpokenText("")).Conclusion);
    EXPECT_EQ(talk->Hear(SpokenText("")).Conclusion, TalkTurn::Failed);
}

TEST(TalkTests, ASlipMakesNoOppositeOfWhatIsSaid) {
    const ConversationScripts scripts("Assets/Backend");
    // "vien" is a slip for "bien". Forgiving it must not lose the "no" before it.
    const std::pair<const char*, const char*> cases[] = {
        {"Yo estoy bien", "¿Bien?"}, {"No estoy bien", "Vaya."}, {"Yo no estoy vien", "Vaya."}};
    for (const auto& [said, answer] : cases) {
        const auto talk = scripts.Begin({.Node = "horvik_breakfast_talk", .Language = "es"});
        EXPECT_THAT(talk->Hear(SpokenText(said)).Lines[0], testing::StartsWith(answer)) << said;
    }
}

// An earlier answer must not swallow a later one's phrase.
TEST(TalkTests, EachPhraseOfEachScriptBringsItsOwnAnswer) {
    const ConversationScripts scripts("Assets/Backend");
    EXPECT_THAT(scripts.Problems(), testing::IsEmpty());
    for (const auto& [file, json, script, lines] : scripts.All())
        for (const auto& step : script.Steps)
            for (const auto& answer : step.Answers)
                for (const auto& phrase : answer.Hears) {
                    // The step is put into a script of its own, so the talk starts right at it and
                    // needs no path through the steps before.
                    const ConversationScript alone{.Steps = {step}};
                    const TalkTurn turn = ScriptedTalk(alone).Hear(SpokenText(phrase));
                    EXPECT_TRUE(turn.Lines == answer.Says && turn.Conclusion == answer.Conclusion) << file << ": " << phrase;
                }
}

}  // namespace
