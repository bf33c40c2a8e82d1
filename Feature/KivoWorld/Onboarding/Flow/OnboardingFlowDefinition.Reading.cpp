// From a manifest to a flow. The first mistake ends the reading.
#include "Onboarding/Flow/OnboardingFlowDefinition.h"

#include "Foundation/Extensions.h"
#include "Onboarding/Flow/OnboardingFlowManifest.h"
#include "Records/Record.h"

#include <algorithm>

namespace {

void RequireOfManifest(bool holds, const std::string& message) {
    if (!holds) throw std::invalid_argument(message);
}

OnboardingCapability ReadCapability(const std::string& name) {
    using enum OnboardingCapability;
    if (name == "world_level_bar") return WorldLevelBar;
    if (name == "quest_button") return QuestButton;
    if (name == "cafe_hold_release") return CafeHoldRelease;
    if (name == "locator_override_release") return LocatorOverrideRelease;
    if (name == "quest_hold_release") return QuestHoldRelease;
    throw std::invalid_argument("Unknown onboarding capability '" + name + "'");
}

// An unknown name becomes None here without an error. ReadCues then rejects it, with the step's
// key in the message.
UiElement ReadCueTarget(const std::string& name) { return TryParseUiElement(name).value_or(UiElement::None); }

// Needs step.QuestKeys to be filled already, because an acceptance cue must name one of the step's
// own quests.
void ReadCues(const OnboardingStepManifest& manifest, OnboardingStepDefinition& step) {
    if (const auto& cue = manifest.QuestAcceptanceCue) {
        step.QuestAcceptanceCue = {cue->QuestKey, ReadCueTarget(cue->Target)};
        RequireOfManifest(
            std::ranges::count(step.QuestKeys, cue->QuestKey) > 0 && step.QuestAcceptanceCue->Target != UiElement::None,
            "Invalid quest cue in step '" + step.Key + "'");
    }
    if (const auto& cue = manifest.ItemGrantedCue) {
        step.ItemGrantedCue = ReadCueTarget(cue->Target);
        RequireOfManifest(step.ItemGrantedCue != UiElement::None, "Invalid item granted cue in step '" + step.Key + "'");
    }
}

struct CheckpointsByPosition {
    std::vector<OnboardingCheckpointManifest> Plain, DuringQuest, AfterCompletion;

    explicit CheckpointsByPosition(const OnboardingStepManifest& step) {
        for (const auto& entry : step.TrackingMetadata.AdditionalCheckpoints) {
            // A null entry becomes a blank checkpoint and lands in Plain. AddCheckpoint then
            // rejects it for its missing name.
            const auto checkpoint = entry.value_or(OnboardingCheckpointManifest());
            if (IsBlank(checkpoint.After))
                Plain.push_back(checkpoint);
            else if (checkpoint.After == "quest_accept")
                DuringQuest.push_back(checkpoint);
            else if (checkpoint.After == "quest_complete")
                AfterCompletion.push_back(checkpoint);
            else
                throw std::invalid_argument("Unknown checkpoint position in '" + step.Key + "'");
        }
    }
};

}  // namespace

OnboardingFlowDefinition OnboardingFlowDefinition::FromJson(const Json& json) {
    RequireOfManifest(json.HasValue(), "Missing onboarding manifest");
    try {
        // Errors of the JSON reader are turned into std::invalid_argument, so that callers have
        // one type to catch for a bad manifest.
        return FromManifest(::FromJson<OnboardingFlowManifest>(json, Dialect::Backend));
    } catch (const JsonError& error) { throw std::invalid_argument(error.what()); }
}

OnboardingFlowDefinition OnboardingFlowDefinition::FromManifest(const OnboardingFlowManifest& manifest) {
    RequireOfManifest(std::ranges::count(SupportedSchemaVersions, manifest.SchemaVersion) > 0 && manifest.Version > 0 &&
                          !manifest.Steps.empty(),
                      "Unsupported or empty onboarding manifest");
    OnboardingFlowDefinition flow;
    flow._version = manifest.Version;
    int nextCheckpoint = 1;
    for (const auto& entry : manifest.Steps) {
        // A null step turns into one with a blank key, which ReadStep refuses. ReadStep must also
        // come before NumberCheckpoints, which dereferences QuestKeys without a check of its own.
        const auto step = entry.value_or(OnboardingStepManifest());
        flow._steps.push_back(flow.ReadStep(step));
        nextCheckpoint = flow.NumberCheckpoints(step, nextCheckpoint);
    }
    // There is a last step, since an empty list was refused above. CheckProgression already ties a
    // level and advancing on quests to having quests, so the final step has neither.
    const auto& last = flow._steps.back();
    RequireOfManifest(last.QuestKeys.empty() && !last.StartsDialogueAutomatically,
                      "The final onboarding step must be a completed state");
    return flow;
}

// Checks the step against those already in _steps, so it must run before the step itself is added;
// otherwise Get would find its key and report a duplicate.
OnboardingStepDefinition OnboardingFlowDefinition::ReadStep(const OnboardingStepManifest& step) const {
    RequireOfManifest(step.Grants && step.QuestKeys && !IsBlank(step.Key) && !Get(step.Key),
                      "Onboarding step keys must be nonempty and unique");
    OnboardingStepDefinition definition{.Key = step.Key,
                                        .StartsDialogueAutomatically = step.StartsDialogueAutomatically,
                                        .QuestKeys = *step.QuestKeys,
                                        .AdvancesOnQuests = step.AdvancesOnQuests,
                                        .LevelWhenDone = step.LevelWhenDone};
    for (const auto& name : *step.Grants) definition.Grants = definition.Grants | ReadCapability(name);
    // Starts with the quests of the earlier steps and grows with this step's own, so a quest
    // listed twice within one step is caught too.
    auto taken = QuestKeys();
    for (const auto& quest : definition.QuestKeys) {
        RequireOfManifest(!IsBlank(quest) && std::ranges::count(taken, quest) == 0,
                          "An onboarding quest must belong to exactly one step");
        taken.push_back(quest);
    }
    CheckProgression(step);
    ReadCues(step, definition);
    return definition;
}

void OnboardingFlowDefinition::CheckProgression(const OnboardingStepManifest& step) const {
    const float level = step.LevelWhenDone;
    const bool hasQuests = !step.QuestKeys->empty();
    // Steps without a level hold 0 and don't get in the way. After levels 0 and 1, a level of 1.5
    // passes and another 1 fails.
    const bool rises = std::ranges::all_of(_steps, [level](const auto& earlier) { return level > earlier.LevelWhenDone; });
    // Not a number fails both the comparison with 0 and isfinite, so it is refused like a negative
    // level.
    const bool isLevelValid = level == 0 || (std::isfinite(level) && level > 0 && hasQuests && rises);
    // A step moves on either through its quests or through a dialogue that starts by itself, so
    // the two can't be combined.
    const bool canAdvance = !step.AdvancesOnQuests || (hasQuests && !step.StartsDialogueAutomatically);
    RequireOfManifest(isLevelValid && canAdvance, "Invalid quest progression in step '" + step.Key + "'");
}

// Returns the number of the next step's own checkpoint.
int OnboardingFlowDefinition::NumberCheckpoints(const OnboardingStepManifest& step, int first) {
    const CheckpointsByPosition checkpoints(step);
    const int quests = int(step.QuestKeys->size()), duringQuest = int(checkpoints.DuringQuest.size());
    // QuestCheckpointIndex shifts completions by the number of these checkpoints, which works for
    // a single quest. With two quests and one such checkpoint, the first completion (0 + 1 + 2)
    // and a second acceptance after it (2 + 1) would both get QuestBase + 3.
    RequireOfManifest(duringQuest == 0 || quests == 1, "Step '" + step.Key + "' needs exactly one quest");
    const auto addFrom = [this](int number, const std::vector<OnboardingCheckpointManifest>& list) {
        for (const auto& checkpoint : list) AddCheckpoint(checkpoint, number++);
        return number;
    };
    // The quest base is the last number used before the quests, as acceptance adds 1 to it. A step
    // that starts at 4 with one plain checkpoint gives that one 5, and the base is 5.
    const int questBase = addFrom(first + 1, checkpoints.Plain) - 1;
    _numbers.push_back({first, questBase, duringQuest});
    // Leaves out questBase + 1, the number of the acceptance. With a base of 5, the first of these
    // gets 7.
    addFrom(questBase + 2, checkpoints.DuringQuest);
    // Skips two numbers for each quest and those given out just above. With base 5, one quest and
    // one checkpoint during it, completion is 8, this list starts at 9, and the next step follows
    // after it.
    return addFrom(questBase + duringQuest + 2 * quests + 1, checkpoints.AfterCompletion);
}

void OnboardingFlowDefinition::AddCheckpoint(const OnboardingCheckpointManifest& checkpoint, int number) {
    const bool isDialogue = checkpoint.Type == "dialogue";
    // A type other than "dialogue" is treated as an item for now; hasTarget refuses it below
    // unless it is "item".
    const auto& target = isDialogue ? checkpoint.Dialogue : checkpoint.Item;
    const auto& unused = isDialogue ? checkpoint.Item : checkpoint.Dialogue;
    auto& table = isDialogue ? _dialogueCheckpoints : _itemCheckpoints;
    // Names must be unique across both tables and all steps, while a target must be unique just
    // within its own table. The check comes before the write, as operator[] would replace an
    // existing entry.
    const auto hasName = [&](const auto& entry) { return entry.second.Name == checkpoint.Name; };
    const bool isNamed = !IsBlank(checkpoint.Name) && std::ranges::none_of(_dialogueCheckpoints, hasName) &&
                         std::ranges::none_of(_itemCheckpoints, hasName);
    const bool hasTarget =
        (isDialogue || checkpoint.Type == "item") && !IsBlank(target) && IsBlank(unused) && !table.contains(target);
    RequireOfManifest(isNamed && hasTarget, "Each onboarding checkpoint needs a type, a unique name, and a matching target");
    table[target] = {number, checkpoint.Name};
}
