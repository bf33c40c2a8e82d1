#pragma once
#include "AnimSequencer/Sequencer/LoopSettings.h"
#include "AnimSequencer/Sequencer/TransformHelper.h"
#include "AnimSequencer/Sequencer/UIAnimAction.h"

#include <string>
#include <vector>

class AnimSequencer;

// Where the flow of steps stands while they are laid out.
struct FlowTiming {
    float Time = 0;    // the start of the current group: an appended step and those that joined it
    float Stride = 0;  // the length of that group's longest step
};

// One target, a stretch of the timeline, and the actions that animate the target during it.
class AnimSequencerStep {
public:
    enum class FlowTypes {
        Append,       // after all earlier steps of the flow
        Join,         // together with the last appended one
        Independent,  // from the start of the timeline, outside the flow
    };
    using ActionList = std::vector<std::shared_ptr<UIAnimAction>>;

    std::string Name = "Target";
    Ref<SceneObject> Target;
    FlowTypes Flow = FlowTypes::Append;
    float Delay = 0;
    float Duration = 1;  // of one loop
    ::LoopSettings LoopSettings;
    int GroupIndex = 0;                 // for editing tools
    float Time = 0, TotalDuration = 0;  // its start and length, as the sequencer last estimated them

    AnimSequencer* Sequencer = nullptr;  // which owns it; known once that has cached
    TransformHelper TargetTransform;

    virtual ~AnimSequencerStep() = default;

    // Older files keep the actions in a list of another name, some of them switched off.
    virtual bool UseSerializedReferenceFields() const { return false; }
    ActionList& Actions() { return UseSerializedReferenceFields() ? _actions : _nonSerializedActions; }
    void MigrateToSerializedReference();

    // The sequencer's phases, each handed on to the actions.
    void Initialise();
    void Cache(ObjectActionMap& resetMap);
    void Prepare(ObjectActionMap& preparationMap);
    void Perform(ISequence& sequence, FlowTiming& timing);
    void OnDestroyed();

    // Moves the flow on over this step, and returns the step's length with its delay and loops.
    float UpdateTiming(FlowTiming& timing) const;
    float StartIn(const FlowTiming& timing) const { return Flow == FlowTypes::Independent ? 0 : timing.Time; }

private:
    template <class Visit>
    void EachAction(Visit visit);

    ActionList _actions, _nonSerializedActions;

    using Self = AnimSequencerStep;

public:
    using Serialised =
        Members<Self, &Self::Name, &Self::Target, &Self::Flow, &Self::Delay, &Self::Duration, &Self::LoopSettings,
                &Self::GroupIndex, &Self::Time, &Self::TotalDuration, &Self::_actions, &Self::_nonSerializedActions>;
};

class FlowMotionStep final : public AnimSequencerStep {
public:
    bool UseSerializedReferenceFields() const override { return true; }

    using Serialised = Extends<FlowMotionStep, AnimSequencerStep>;
};
