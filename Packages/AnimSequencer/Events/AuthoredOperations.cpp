/*
 * Binds the listeners of scene files to operations, which they name by type and method.
 * BindAuthoredOperation finds the entry in the table, and its binder checks the target and the
 * constant before it returns the function that the event will run. A mistake in the file therefore
 * fails at its place there, not when the event is raised. The Operation template makes the
 * entries, so a new operation takes one more line in the table.
 */
#include "AnimSequencer/Events/AuthoredOperations.h"

#include "AnimSequencer/Chains/FlowChain.h"
#include "AnimSequencer/Chains/MotionChainStep.h"
#include "AnimSequencer/Controls/FlowMultiToggle.h"
#include "AnimSequencer/Controls/FlowTransition.h"
#include "AnimSequencer/Sequencer/SequencerEvents.h"
#include "AnimSequencer/Tracking/FlowTransformTracker.h"
#include "Canvas/TextLabel.h"
#include "Canvas/Toggle.h"
#include "Records/Record.h"
#include "Scene/SceneObject.h"

#include <algorithm>

namespace {

using Binder = std::function<std::function<void()>(SceneObject& object, const Json& constant, const JsonPlace& listener)>;

// Pairs the name that a file uses with the binder that makes a listener from an object and a
// constant.
struct AuthoredOperation {
    std::string Name;
    Binder Bind;
};

template <class T>
Ref<T> OperationTarget(SceneObject& object, const JsonPlace& listener) {
    if constexpr (std::same_as<T, SceneObject>) {
        return object;
    } else {
        // Looked up once, during binding, so a component must already be on the object by then.
        T* component = object.Find<T>();
        if (!component) JsonPlace(listener, "target").Fail("an object with a " + std::string(ShortTypeName<T>()), object.Name);
        return component;
    }
}

// "T.name", which takes a constant if one is named. A constant that is left out is zero, false or empty.
template <class T, class... Constant>
AuthoredOperation Operation(std::string_view name, std::type_identity_t<std::function<void(T&, Constant...)>> run) {
    // The type_identity_t around the parameter keeps it out of template deduction. The types come
    // from the explicit arguments alone, and a lambda or a member pointer converts to the function
    // they describe.
    const auto bind = [run](SceneObject& object, const Json& json, const JsonPlace& listener) {
        const JsonPlace with(listener, "with");
        // The tuple value-initialises its element, which provides the default.
        // "FlowTransition.SetActive" without a "with" thus calls SetActive(false) and hides the
        // panel.
        std::tuple<Constant...> constant;
        // Has to be decided at compile time, as std::get<0> doesn't compile for an empty tuple. An
        // operation without a constant rejects one that is given.
        if constexpr (sizeof...(Constant) == 0) {
            if (json.HasValue()) with.Fail("no constant", json);
        } else if (json.HasValue()) {
            // Reads the first element only, so an operation can take one constant from the file
            // and no more.
            ReadValue(json, std::get<0>(constant), with);
        }
        // The target is resolved here, while binding, but locked anew at each run. If it has gone
        // by then, the listener does nothing. The constant is copied in, so the JSON needn't
        // outlive the binding.
        return [run, constant, target = OperationTarget<T>(object, listener)] {
            if (const auto present = target.Lock()) std::apply([&](const auto&... value) { run(*present, value...); }, constant);
        };
    };
    // For FlowChain and "Play" this gives "FlowChain.Play".
    return {std::string(ShortTypeName<T>()) + "." + std::string(name), bind};
}

const std::vector<AuthoredOperation>& AllOperations() {
    using Play = AnimSequencer::SequenceEventActions;
    using Text = std::string;
    // Built on the first call and then kept, so each call returns the same vector and iterators
    // from separate calls can be compared. The type and the string of an entry make up its name in
    // scene files, so changing either breaks the files that use it. A lambda stands where the call
    // needs more than the file's constant, as in TurnOn, which adds the true itself.
    static const std::vector<AuthoredOperation> all{
        Operation<SceneObject, bool>("SetActive", &SceneObject::SetActive),
        Operation<SceneObject, Text>("SendMessage", [](auto& object, const Text& method) { object.SendMessage(method, ""); }),
        Operation<TextLabel, Text>("SetText", &TextLabel::SetText),
        Operation<Selectable, bool>("SetInteractable", &Selectable::SetInteractable),
        Operation<Toggle, bool>("SetIsOn", &Toggle::SetIsOn),

        Operation<AnimSequencer>("PlayFromStart", [](auto& sequencer) { sequencer.PlayFromStart(); }),
        Operation<AnimSequencer>("PlayFromEnd", [](auto& sequencer) { sequencer.PlayFromEnd(); }),
        Operation<AnimSequencer>("PlayForward", [](auto& sequencer) { sequencer.PlayForward(); }),
        Operation<AnimSequencer>("PlayBackwards", [](auto& sequencer) { sequencer.PlayBackwards(); }),
        Operation<AnimSequencer>("Pause", &AnimSequencer::Pause),
        Operation<AnimSequencer, float>("SetPosition", &AnimSequencer::SetPosition),
        Operation<AnimSequencer, bool>("Rewind", &AnimSequencer::Rewind),
        Operation<AnimSequencer, bool>("Skip", &AnimSequencer::Skip),
        Operation<AnimSequencer>("Prepare", &AnimSequencer::Prepare),
        Operation<AnimSequencer>("RestoreToOriginalState", &AnimSequencer::RestoreToOriginalState),
        Operation<AnimSequencer>("Clean", &AnimSequencer::Clean),
        // Plays every sequencer with that tag from its start; the target is any object.
        Operation<SceneObject, Text>("TriggerEvent",
                                     [](auto&, const Text& tag) { SequencerEvents::TriggerEvent(tag, Play::PlayFromStart); }),

        Operation<FlowChain, bool>("Play", &FlowChain::Play),
        Operation<FlowChain>("Stop", &FlowChain::Stop),
        Operation<FlowChain>("PreCache", &FlowChain::PreCache),
        Operation<FlowChain>("Reset", &FlowChain::Reset),
        Operation<FlowChain>("ForceSkipImmediate", &FlowChain::ForceSkipImmediate),
        Operation<FlowChain, float>("ForceSkipFastForward", &FlowChain::ForceSkipFastForward),
        Operation<BaseChainStep>("ContinueEvent", &BaseChainStep::ContinueEvent),
        Operation<BaseChainStep>("SkipEvent", &BaseChainStep::SkipEvent),
        Operation<BaseChainStep, BaseChainStep::ContinueMode>("SetContinueMode", &BaseChainStep::SetContinueMode),
        Operation<MotionChainStep, float>("SetPlaybackSpeed", &MotionChainStep::SetPlaybackSpeed),

        Operation<FlowTransition>("TransitionIn", &FlowTransition::TransitionIn),
        Operation<FlowTransition>("TransitionOut", &FlowTransition::TransitionOut),
        Operation<FlowTransition, bool>("SetActive", &FlowTransition::SetActive),
        Operation<FlowMultiToggle, Text>("TurnOn", [](auto& toggle, const Text& state) { toggle.SetStateActive(state, true); }),
        Operation<FlowMultiToggle, Text>("TurnOff", [](auto& toggle, const Text& state) { toggle.SetStateActive(state, false); }),
        Operation<FlowTransformTracker, Text>("Track", [](auto& tracker, const Text& proxy) { tracker.Track(proxy); }),
        Operation<FlowTransformTracker>("ClearTracking", &FlowTransformTracker::ClearTracking),
    };
    return all;
}

}  // namespace

std::function<void()> BindAuthoredOperation(std::string_view name, SceneObject& target, const Json& constant,
                                            const JsonPlace& listener) {
    // The whole name must match exactly, including case. The search runs once for each listener
    // bound, not each time an event is raised.
    const auto found = std::ranges::find(AllOperations(), name, &AuthoredOperation::Name);
    // Fail must not return, because the next line dereferences the entry.
    if (found == AllOperations().end()) JsonPlace(listener, "operation").Fail("an operation such as \"FlowChain.Play\"", name);
    return found->Bind(target, constant, listener);
}
