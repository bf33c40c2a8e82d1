#pragma once
#include "Records/JsonForm.h"

#include <memory>
#include <string_view>

class AnimSequencerStep;
struct ISequence;
class ObjectActionMap;

// What a step does to one property of its target. The kinds stand in Actions/.
class UIAnimAction {
public:
    // The properties that actions claim in an ObjectActionMap.
    static constexpr std::string_view LocalPositionTag = "LocalPosition", LocalRotationTag = "LocalRotation",
                                      LocalScaleTag = "LocalScale", SizeDeltaTag = "SizeDelta", ActiveTag = "Active",
                                      AlphaTag = "Alpha", ColorTag = "Color", FillAmountTag = "FillAmount",
                                      ParticleTag = "Particle";

    bool Enabled = true;       // only the migration of a step looks at it
    bool FirstOfType = false;  // for editing tools

    virtual ~UIAnimAction() = default;
    virtual std::shared_ptr<UIAnimAction> Clone() const = 0;
    void Initialise(const AnimSequencerStep& step) { _step = &step; }

    virtual void Cache(ObjectActionMap& resetMap) = 0;          // adds what restores the target
    virtual void Prepare(ObjectActionMap& preparationMap) = 0;  // adds what gives the target its starting pose
    virtual void Perform(float time, ISequence& sequence) = 0;  // inserts its tweens; the step starts at that time
    virtual void OnDestroyed() {}

    using Serialised = Members<UIAnimAction, &UIAnimAction::Enabled, &UIAnimAction::FirstOfType>;

protected:
    const AnimSequencerStep& Step() const { return *_step; }

private:
    const AnimSequencerStep* _step = nullptr;
};

// An action may derive from these to be called when its step's animation begins and when the step is over.
struct ICustomActionStartAction {
    virtual ~ICustomActionStartAction() = default;
    virtual void StartAction() = 0;
};
struct ICustomActionCompleteAction {
    virtual ~ICustomActionCompleteAction() = default;
    virtual void CompleteAction() = 0;
};

// In files an action names its kind: {"type": "Scale", "from": [0, 0, 1], "to": [1, 1, 1], "ease": "OutBack"}.
template <>
struct JsonForm<std::shared_ptr<UIAnimAction>> {
    static void Read(const Json& json, std::shared_ptr<UIAnimAction>& action, const JsonPlace& place);
    static Json Write(const std::shared_ptr<UIAnimAction>&, Dialect) { return {}; }
};
