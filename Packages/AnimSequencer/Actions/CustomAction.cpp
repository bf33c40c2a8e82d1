/*
 * Passes a step's progress on to a component that does its own animating. Cache must run before
 * Prepare and Perform if no component was authored, since it finds the one on the target and the
 * others return early without it.
 */
#include "AnimSequencer/Actions/CustomAction.h"

void CustomAction::Cache(ObjectActionMap& resetMap) {
    if (!Action && Step().Target) Action = Step().Target->Find<UIAnimCustomActionComponent>();
    if (!Action) return;
    Action->CacheValues();
    resetMap.Add([action = Action] {
        if (action) action->ResetToCache();
    });
}

void CustomAction::Prepare(ObjectActionMap& preparationMap) {
    if (!Action) return;
    preparationMap.Claim(Action->Object(), Action->Kind().Name, Step().Time + Step().Delay, [this] {
        if (Action) Action->PrepareState();
        // Prepare shows the starting value only if it isn't 0: with From = 0.5, Apply(0) performs
        // 0.5.
        if (From != 0) Apply(0);
    });
}

void CustomAction::Perform(float time, ISequence& sequence) {
    if (!Action) return;
    Action->SetupTimings(time + Step().Delay, time + Step().TotalDuration);
    TweenedAction::Perform(time, sequence);
}

void CustomAction::Apply(float eased) {
    if (!Action) return;
    const float value = Mix(From, To, eased);
    Action->PerformAction(Action->AllowsOvershoot() ? value : Clamp01(value));
}
