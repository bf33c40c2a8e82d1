// The tutorial as the backend describes it. A list that is optional here may be left out, but must not be null.
#pragma once
#include <optional>
#include <string>
#include <vector>

struct OnboardingQuestCueManifest {
    std::string QuestKey, Target;
};
struct OnboardingItemGrantedCueManifest {
    std::string Target;
};

struct OnboardingCheckpointManifest {
    std::string Type;  // "dialogue" or "item", which also names the member that says what reaches it
    std::string Name;
    std::string Dialogue, Item;
    std::string After;  // "quest_accept", "quest_complete", or blank for right after the step's own checkpoint
};
struct OnboardingTrackingMetadataManifest {
    std::vector<std::optional<OnboardingCheckpointManifest>> AdditionalCheckpoints;
};

struct OnboardingStepManifest {
    std::string Key;
    std::optional<std::vector<std::string>> Grants{std::in_place};
    std::optional<std::vector<std::string>> QuestKeys{std::in_place};
    bool AdvancesOnQuests = false;
    float LevelWhenDone = 0;
    bool StartsDialogueAutomatically = false;
    std::optional<OnboardingQuestCueManifest> QuestAcceptanceCue;
    std::optional<OnboardingItemGrantedCueManifest> ItemGrantedCue;
    OnboardingTrackingMetadataManifest TrackingMetadata;
};

struct OnboardingFlowManifest {
    int SchemaVersion = 0, Version = 0;
    std::vector<std::optional<OnboardingStepManifest>> Steps;
};
