#pragma once
#include "AnimSequencer/Actions/TweenedAction.h"
#include "AnimSequencer/Actions/UIAnimCustomActionComponent.h"

// Drives a custom action component from one progress to another.
class CustomAction final : public TweenedAction {
public:
    static constexpr std::string_view TypeName = "Custom";

    Ref<UIAnimCustomActionComponent> Action;  // by default the one on the step's target
    float From = 0, To = 1;

    std::shared_ptr<UIAnimAction> Clone() const override { return std::make_shared<CustomAction>(*this); }
    void Cache(ObjectActionMap& resetMap) override;
    void Prepare(ObjectActionMap& preparationMap) override;
    void Perform(float time, ISequence& sequence) override;

    using Serialised = Extends<CustomAction, TweenedAction, &CustomAction::Action, &CustomAction::From, &CustomAction::To>;

private:
    void Apply(float eased) override;
};
