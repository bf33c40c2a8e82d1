#include "AnimSequencer/Chains/ChainRules.h"

#include "Input/Input.h"
#include "Runtime/Engine.h"

void CreateSteps(const ChainSteps& steps) {
    for (const auto& step : ChainSteps(steps)) {
        if (!step) continue;
        step->SetStep(BaseChainStep::PlaySteps::Creating);
        step->Create();
    }
}

void PrepareSteps(const ChainSteps& steps) {
    for (const auto& step : ChainSteps(steps.rbegin(), steps.rend())) {
        if (!step) continue;
        step->SetStep(BaseChainStep::PlaySteps::Preparing);
        step->Prepare();
        step->OnPrepared.Raise();
    }
}

void ResetSteps(const ChainSteps& steps) {
    for (const auto& step : ChainSteps(steps))
        if (step) step->Reset();
}

void SetAllActive(const std::vector<Ref<SceneObject>>& objects, bool active) {
    for (const auto& object : std::vector(objects))
        if (object) object->SetActive(active);
}

bool WasPrimaryPointerPressed(const Component& asker) {
    const Input& input = asker.GetEngine().Get<Input>();
    return input.WentDown() || (!input.Touches().empty() && input.Touches().front().Phase == TouchPhase::Began);
}

void ThrowModeNotImplemented(std::string_view field, int value) {
    throw std::logic_error(std::string(field) + " not implemented: " + std::to_string(value));
}
