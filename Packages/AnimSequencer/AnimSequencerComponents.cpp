/*
 * Makes the sequencer's scene components known to ComponentTypes: motions, chains with their
 * steps, controls, and the tracking of transforms. Classes under former names derive from the
 * present ones without adding anything, and they are registered beside them as types of their own.
 */
#include "AnimSequencer/AnimSequencerComponents.h"

#include "AnimSequencer/Authoring/FlowToolkit.h"
#include "AnimSequencer/Chains/AnimationChainStep.h"
#include "AnimSequencer/Chains/GroupChainStep.h"
#include "AnimSequencer/Chains/MotionChainStep.h"
#include "AnimSequencer/Chains/ParallelChainStep.h"
#include "AnimSequencer/Chains/ProxyChainStep.h"
#include "AnimSequencer/Chains/WaitChainStep.h"
#include "AnimSequencer/Controls/FlowButton.h"
#include "AnimSequencer/Controls/FlowMultiToggle.h"
#include "AnimSequencer/Controls/FlowToggle.h"
#include "AnimSequencer/Controls/FlowTransition.h"
#include "AnimSequencer/Paths/FlowCustomTransformPathAction.h"
#include "AnimSequencer/Sequencer/SequencerSubscriptionToken.h"
#include "AnimSequencer/Tracking/FlowTransformProxy.h"
#include "AnimSequencer/Tracking/FlowTransformTracker.h"
#include "Scene/ComponentTypes.h"

// Former names, kept so that older scenes load.
class [[deprecated("SequenceChain class has been deprecated. Please use FlowChain")]] SequenceChain final : public FlowChain {};
// Has no members of its own, so whatever changes in MotionChainStep holds for scenes with the old
// name too.
class [[deprecated("UIAnimChainStep class has been deprecated. Please use MotionChainStep")]] UIAnimChainStep final
    : public MotionChainStep {};
class [[deprecated("AnimSequencerButton class has been deprecated. Please use FlowButton")]] AnimSequencerButton final
    : public FlowButton {};
class [[deprecated("AnimSequencerToggle class has been deprecated. Please use FlowToggle")]] AnimSequencerToggle final
    : public FlowToggle {};
// Stands for the multi toggle, not for FlowToggle: here more than the prefix of the name has
// changed.
class [[deprecated("AnimSequencerState class has been deprecated. Please use FlowMultiToggle")]] AnimSequencerState final
    : public FlowMultiToggle {};

// Each type is given by its template argument alone, so a component class added to the package
// needs a line of its own here.
void AddAnimSequencerComponents(ComponentTypes& types) {
    types.Add<FlowMotion>();
    types.Add<FlowCustomTransformPathAction>();
    types.Add<UnregisterSequencerSubscriptionTokenOnDestroy>();

    // The chain itself, then the kinds of step it can be built from, and the component that
    // overrides skipping.
    types.Add<FlowChain>();
    types.Add<MotionChainStep>();
    types.Add<WaitChainStep>();
    types.Add<AnimationChainStep>();
    types.Add<ProxyChainStep>();
    types.Add<GroupChainStep>();
    types.Add<ParallelChainStep>();
    types.Add<SkipChainOverride>();

    types.Add<FlowButton>();
    types.Add<FlowToggle>();
    types.Add<FlowMultiToggle>();
    types.Add<FlowTransition>();
    types.Add<FlowTransformProxy>();
    types.Add<FlowTransformTracker>();
    types.Add<FlowToolkitIconCanvas>();

    // The bases above don't cover these: each former name is a separate class and has its own
    // registration. Taking one out would leave scenes that still use that name without its type.
    types.Add<SequenceChain>();
    types.Add<UIAnimChainStep>();
    types.Add<AnimSequencerButton>();
    types.Add<AnimSequencerToggle>();
    types.Add<AnimSequencerState>();
}
