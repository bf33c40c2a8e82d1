/*
 * Holds a built-in tutorial manifest and turns it into a flow on first use. It goes through
 * FromJson and so has to meet the same rules as any other manifest.
 */
#include "Onboarding/Flow/OnboardingLocalFlow.h"

#include "Onboarding/Flow/OnboardingFlowDefinition.h"
#include "Records/Json.h"

namespace {

// Without extra checkpoints the steps get the numbers 1, 2, 7, 8 and 11. The gaps are for quests:
// two of them take 3 to 6, and one takes 9 and 10.
constexpr std::string_view LocalManifest = R"({
    "schemaVersion": 1,
    "version": 2,
    "kivoProject": {"key": "onboarding_kivo", "resourceId": "onboarding/Talk_Onboarding_Kivo_V2"},
    "steps": [
        {"key": "intro"},
        {
            "key": "townsfolk_introduced",
            "grants": ["world_level_bar", "quest_button", "quest_hold_release"],
            "questKeys": ["onboarding_topical_bramwell_food", "onboarding_topical_horvik_coffee"],
            "advancesOnQuests": true,
            "levelWhenDone": 1
        },
        {"key": "cafe_revealed", "grants": ["cafe_hold_release"], "startsDialogueAutomatically": true},
        {
            "key": "mirra_sent",
            "questKeys": ["onboarding_transactional_mirra_coffee"],
            "levelWhenDone": 1.5,
            "startsDialogueAutomatically": true,
            "questAcceptanceCue": {"questKey": "onboarding_transactional_mirra_coffee", "target": "cafe"}
        },
        {"key": "complete", "grants": ["locator_override_release"]}
    ]
})";

}  // namespace

const std::shared_ptr<const OnboardingFlowDefinition>& OnboardingLocalFlow::Definition() {
    // Built once, on the first call, and shared from then on, so the returned reference stays
    // valid between calls.
    static const auto definition =
        std::make_shared<const OnboardingFlowDefinition>(OnboardingFlowDefinition::FromJson(Json::Parse(LocalManifest)));
    return definition;
}
