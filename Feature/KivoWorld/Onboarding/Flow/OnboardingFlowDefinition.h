#pragma once
#include "Onboarding/Flow/OnboardingCapability.h"
#include "Tracking/IKivoWorldTrackingCoordinator.h"
#include "UI/Guidance/UiElement.h"

#include <array>

class Json;
struct NarrelProgram;
struct OnboardingFlowManifest;
struct OnboardingStepManifest;
struct OnboardingCheckpointManifest;

struct OnboardingQuestCueDefinition {
    std::string QuestKey;
    UiElement Target = UiElement::None;
};

struct OnboardingStepDefinition {
    std::string Key;
    OnboardingCapability Grants = OnboardingCapability::None;  // its own, without those of earlier steps
    bool StartsDialogueAutomatically = false;
    std::vector<std::string> QuestKeys{};
    bool AdvancesOnQuests = false;
    std::optional<OnboardingQuestCueDefinition> QuestAcceptanceCue{};
    UiElement ItemGrantedCue = UiElement::None;
    float LevelWhenDone = 0;  // 0 for none
};

// The steps of the tutorial, checked and numbered. Analytics checkpoints count on from 1 through all steps; within one they are
// the step's own, its plain ones, two for each quest with the "quest_accept" ones between them, and the "quest_complete" ones.
class OnboardingFlowDefinition {
public:
    using Checkpoints = std::map<std::string, DialogueCheckpoint>;

    static constexpr std::array SupportedSchemaVersions{1, 2};
    static constexpr const char* VersionHeaderKey = "onboarding_flow_version";

    // Both throw std::invalid_argument for a manifest that makes no sense.
    static OnboardingFlowDefinition FromJson(const Json& json);
    static OnboardingFlowDefinition FromManifest(const OnboardingFlowManifest& manifest);

    int Version() const { return _version; }
    const std::vector<OnboardingStepDefinition>& Steps() const { return _steps; }
    std::vector<std::string> Keys() const;
    std::vector<std::string> QuestKeys() const;
    std::string ExpectedKeys() const;  // for messages

    int IndexOf(const std::string& key) const;  // -1 for an unknown one
    const OnboardingStepDefinition* Get(const std::string& key) const;
    const std::string& FirstKey() const { return _steps.front().Key; }
    std::optional<std::string> StepAfter(const std::string& key) const;
    bool HasReached(const std::string& currentKey, const std::string& stepKey) const;
    OnboardingCapability GrantsThrough(const std::string& key) const;

    int CheckpointIndex(const std::string& stepKey) const { return _numbers.at(std::size_t(IndexOf(stepKey))).Own; }
    // `earlier` counts the acceptances and completions of the step's other quests.
    int QuestCheckpointIndex(int stepIndex, int earlier, bool isAccept) const;
    const Checkpoints& DialogueCheckpoints() const { return _dialogueCheckpoints; }
    const Checkpoints& ItemCheckpoints() const { return _itemCheckpoints; }

    // Whether a dialogue project was written for this version of the flow. Logs why not.
    bool AcceptProject(const std::string& projectKey, const NarrelProgram& program) const;
    static std::optional<std::string> GetProjectVersion(const NarrelProgram& program);

private:
    struct Numbers {
        int Own, QuestBase, DuringQuestCount;
    };

    OnboardingFlowDefinition() = default;
    OnboardingStepDefinition ReadStep(const OnboardingStepManifest& step) const;
    void CheckProgression(const OnboardingStepManifest& step) const;
    int NumberCheckpoints(const OnboardingStepManifest& step, int first);
    void AddCheckpoint(const OnboardingCheckpointManifest& checkpoint, int number);

    int _version = 0;
    std::vector<OnboardingStepDefinition> _steps;
    std::vector<Numbers> _numbers;  // of each step
    Checkpoints _dialogueCheckpoints, _itemCheckpoints;
};
