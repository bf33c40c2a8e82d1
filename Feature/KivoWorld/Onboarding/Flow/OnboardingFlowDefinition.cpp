/*
 * Answers questions about a flow that has been read: which step comes where, what has been granted
 * by then, which number a quest's checkpoint has, and whether a dialogue project fits. The order
 * of _steps is the order of play, and most lookups go through Get, which searches by key. _numbers
 * runs parallel to _steps, so an index from IndexOf fits both.
 */
#include "Onboarding/Flow/OnboardingFlowDefinition.h"

#include "Foundation/Extensions.h"
#include "Foundation/KivoWorldLog.h"
#include "Narrel/NarrelProgram.h"

#include <algorithm>

#include <fmt/ranges.h>

std::vector<std::string> OnboardingFlowDefinition::Keys() const {
    std::vector<std::string> keys(_steps.size());
    std::ranges::transform(_steps, keys.begin(), &OnboardingStepDefinition::Key);
    return keys;
}

std::vector<std::string> OnboardingFlowDefinition::QuestKeys() const {
    std::vector<std::string> keys;
    for (const auto& step : _steps) std::ranges::copy(step.QuestKeys, std::back_inserter(keys));
    return keys;
}

std::string OnboardingFlowDefinition::ExpectedKeys() const { return fmt::to_string(fmt::join(Keys(), ", ")); }

int OnboardingFlowDefinition::IndexOf(const std::string& key) const {
    const auto* step = Get(key);
    return step ? static_cast<int>(step - _steps.data()) : -1;
}

const OnboardingStepDefinition* OnboardingFlowDefinition::Get(const std::string& key) const {
    const auto found = std::ranges::find(_steps, key, &OnboardingStepDefinition::Key);
    return found == _steps.end() ? nullptr : &*found;
}

std::optional<std::string> OnboardingFlowDefinition::StepAfter(const std::string& key) const {
    const auto* step = Get(key);
    if (!step || step == &_steps.back()) return {};
    return std::next(step)->Key;
}

// An unknown step must be ruled out first: with both keys unknown, -1 >= -1 would count as
// reached. An unknown current key has reached nothing.
bool OnboardingFlowDefinition::HasReached(const std::string& currentKey, const std::string& stepKey) const {
    return Get(stepKey) && IndexOf(currentKey) >= IndexOf(stepKey);
}

OnboardingCapability OnboardingFlowDefinition::GrantsThrough(const std::string& key) const {
    auto grants = OnboardingCapability::None;
    for (const auto& step : _steps) {
        grants = grants | step.Grants;
        if (step.Key == key) return grants;
    }
    // The key matched no step, so the grants gathered on the way are dropped.
    return OnboardingCapability::None;
}

// With QuestBase 5 and one checkpoint during the quest, a lone quest gets 6 when accepted and 5 +
// 0 + 1 + 2 = 8 when completed.
int OnboardingFlowDefinition::QuestCheckpointIndex(int stepIndex, int earlier, bool isAccept) const {
    const auto& numbers = _numbers.at(std::size_t(stepIndex));
    return numbers.QuestBase + earlier + (isAccept ? 1 : numbers.DuringQuestCount + 2);
}

bool OnboardingFlowDefinition::AcceptProject(const std::string& projectKey, const NarrelProgram& program) const {
    const auto version = GetProjectVersion(program);
    // Compared as text, so "02" doesn't match version 2.
    if (version == std::to_string(_version)) return true;
    KivoWorldLog.Error(
        fmt::format("Skipping onboarding project ({}): it is for tutorial flow '{}', but this client plays flow {}", projectKey,
                    version.value_or("none"), _version));
    return false;
}

std::optional<std::string> OnboardingFlowDefinition::GetProjectVersion(const NarrelProgram& program) {
    // The first header with a value wins, in the order of the nodes; blank ones are passed over.
    for (const auto& node : program.Nodes)
        for (const auto& [key, value] : node->Headers)
            if (key == VersionHeaderKey && !IsBlank(value)) return std::string(Trimmed(value));
    return {};
}
