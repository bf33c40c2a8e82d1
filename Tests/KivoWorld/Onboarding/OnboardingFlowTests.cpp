/*
 * Builds onboarding flows from small JSON manifests and checks which ones are refused and why, how
 * checkpoints are numbered and which dialogue projects the local flow takes. FlowOf puts a list of
 * steps into a manifest and Checkpoints writes the tracking member of a step, so that a case
 * spells out only what is special about it. No world is launched: a test parses its text and then
 * questions the result or the exception.
 */
#include "Narrel/NarrelProgram.h"
#include "Onboarding/Flow/OnboardingFlowDefinition.h"
#include "Onboarding/Flow/OnboardingLocalFlow.h"
#include "Records/Json.h"
#include "Support/KeptLog.h"

#include <gmock/gmock.h>

namespace {

// Both arguments are pasted in as raw JSON: steps without the outer brackets, versions as members
// without braces. An empty steps string therefore gives an empty list and not a syntax error.
OnboardingFlowDefinition FlowOf(const std::string& steps, const std::string& versions = R"("schemaVersion": 2, "version": 1)") {
    return OnboardingFlowDefinition::FromJson(Json::Parse("{" + versions + R"(, "steps": [)" + steps + "]}"));
}

// Returns a bare member, so the caller has to place it inside a step's braces, after a comma if
// other members come first.
std::string Checkpoints(const std::string& list) { return R"("trackingMetadata": {"additionalCheckpoints": [)" + list + "]}"; }

TEST(OnboardingFlow, TheFirstMistakeOfAManifestIsNamed) {
    const std::string keys = "Onboarding step keys must be nonempty and unique",
                      progression = "Invalid quest progression in step 'a'";
    const std::string checkpoint = "Each onboarding checkpoint needs a type, a unique name, and a matching target";
    // The closing brace is left off so that a case can add further members, such as a second
    // target, before it closes the object.
    const std::string talk = R"({"type": "dialogue", "name": "n", "dialogue": "d")";
    // The messages are compared in full, so a case must reach its own mistake without tripping an
    // earlier check. Where the steps z and a both set levelWhenDone to 1, the later one is named,
    // and a null grants list gets the same answer as a null step.
    const std::pair<std::string, std::string> cases[] = {
        {"", "Unsupported or empty onboarding manifest"},
        {"null", keys},
        {R"({"key": "a", "grants": null})", keys},
        {R"({"key": "a"}, {"key": "a"})", keys},
        {R"({"key": "a", "grants": ["wings"]})", "Unknown onboarding capability 'wings'"},
        {R"({"key": "a", "questKeys": ["q", "q"]})", "An onboarding quest must belong to exactly one step"},
        {R"({"key": "a", "advancesOnQuests": true})", progression},
        {R"({"key": "a", "questKeys": ["q"], "advancesOnQuests": true, "startsDialogueAutomatically": true})", progression},
        {R"({"key": "z", "questKeys": ["p"], "levelWhenDone": 1}, {"key": "a", "questKeys": ["q"], "levelWhenDone": 1})",
         progression},
        {R"({"key": "a", "questKeys": ["q"], "questAcceptanceCue": {"questKey": "q", "target": "none"}})",
         "Invalid quest cue in step 'a'"},
        {R"({"key": "a", "itemGrantedCue": {}})", "Invalid item granted cue in step 'a'"},
        {R"({"key": "a", )" + Checkpoints(R"({"after": "lunch"})") + "}", "Unknown checkpoint position in 'a'"},
        {R"({"key": "a", )" + Checkpoints(R"({"after": "quest_accept"})") + "}", "Step 'a' needs exactly one quest"},
        {R"({"key": "a", )" + Checkpoints(talk + R"(, "item": "i"})") + "}", checkpoint},
        {R"({"key": "a", )" + Checkpoints(talk + R"(}, {"type": "item", "name": "n", "item": "i"})") + "}", checkpoint},
        {R"({"key": "a", "questKeys": ["q"]})", "The final onboarding step must be a completed state"}};
    for (const auto& [steps, message] : cases)
        EXPECT_THAT([&] { FlowOf(steps); }, testing::ThrowsMessage<std::invalid_argument>(testing::StrEq(message))) << steps;
    EXPECT_THROW(FlowOf(R"({"key": "a"})", R"("schemaVersion": 3, "version": 1)"), std::invalid_argument);
    // A key of the wrong JSON type has to surface as the same exception type as a broken rule.
    EXPECT_THROW(FlowOf(R"({"key": []})"), std::invalid_argument);
}

TEST(OnboardingFlow, TheManifestsNamesMayHaveAnyLetterCase) {
    // The second step has no quests because a flow must end in a completed state. Without it the
    // manifest would be refused before any name could be looked up.
    const auto flow = OnboardingFlowDefinition::FromJson(
        Json::Parse(R"({"SchemaVersion": 2, "VERSION": 1, "Steps": [{"Key": "a", "questkeys": ["q"]}, {"KEY": "b"}]})"));
    EXPECT_THAT(flow.QuestKeys(), testing::ElementsAre("q"));
}

TEST(OnboardingFlow, CheckpointsAreNumberedAroundTheQuests) {
    // The checkpoints are listed out of order on purpose: the one after quest completion comes
    // first in the text but must get number 6. The null trackingMetadata in the last step counts
    // as having none.
    const auto flow = FlowOf(R"({"key": "a", "questKeys": ["q"], )" + Checkpoints(R"(
        {"type": "dialogue", "name": "thanked", "dialogue": "thanks", "after": "quest_complete"},
        {"type": "item", "name": "bought", "item": "tea", "after": "quest_accept"},
        {"type": "dialogue", "name": "asked", "dialogue": "ask"})") +
                             R"(}, {"key": "b", "trackingMetadata": null})");
    // Listed in the order of play: step a is 1, the dialogue without a position 2, quest
    // acceptance 3, the item 4, quest completion 5, the last dialogue 6 and step b 7. One count
    // runs through all the steps, so an added checkpoint shifts the numbers after it.
    const std::vector numbers{flow.CheckpointIndex("a"),
                              flow.DialogueCheckpoints().at("ask").Index,
                              flow.QuestCheckpointIndex(0, 0, true),
                              flow.ItemCheckpoints().at("tea").Index,
                              flow.QuestCheckpointIndex(0, 0, false),
                              flow.DialogueCheckpoints().at("thanks").Index,
                              flow.CheckpointIndex("b")};
    EXPECT_THAT(numbers, testing::ElementsAre(1, 2, 3, 4, 5, 6, 7));
}

TEST(OnboardingFlow, OnlyProjectsOfItsVersionAreAccepted) {
    KeptLog log;
    const auto accepts = [](const std::string& version) {
        NarrelProgram program;
        program.Nodes = {std::make_shared<NarrelNode>(NarrelNode{"node", {{"onboarding_flow_version", version}}, {}})};
        return OnboardingLocalFlow::Definition()->AcceptProject("kivo", program);
    };
    EXPECT_TRUE(accepts(" 2 "));
    // Versions are compared as text once outer spaces are gone, so 02 is not 2. The blank one must
    // come last, because the next check reads the latest error and expects a blank to be reported
    // as 'none'.
    EXPECT_FALSE(accepts("02") || accepts(" "));
    EXPECT_EQ(log.TakeErrors().back(),
              "Skipping onboarding project (kivo): it is for tutorial flow 'none', but this client plays flow 2");
}

}  // namespace
