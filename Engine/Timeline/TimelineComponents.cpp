/*
 * Registers the two track types and then the director with the component types that it is given.
 */
#include "Timeline/TimelineComponents.h"

#include "Scene/ComponentTypes.h"
#include "Timeline/ActivationTrack.h"
#include "Timeline/AnimationTrack.h"
#include "Timeline/TimelineDirector.h"

void AddTimelineComponents(ComponentTypes& types) {
    types.Add<ActivationTrack>();
    types.Add<AnimationTrack>();
    types.Add<TimelineDirector>();
}
