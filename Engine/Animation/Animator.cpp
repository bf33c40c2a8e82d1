/*
 * Turns parameter changes into played clips. The setters write into _values and wake Run, a loop
 * that each frame advances the mixer, then takes at most one transition, and ends once the mixer
 * rests and no transition is due. Enter is where the state changes, whether by a transition, a
 * cross-fade or the object becoming active.
 */
#include "Animation/Animator.h"

#include "Logging/Log.h"
#include "Maths/Random.h"
#include "Runtime/Engine.h"

#include <algorithm>

void Animator::SetFloat(AnimatorName parameter, float value) {
    if (float* stored = FindValue(parameter)) *stored = value;
    // A loop that has ended no longer looks at the values, so it must be restarted to notice this
    // one.
    Wake();
}

float Animator::GetFloat(AnimatorName parameter) {
    const float* stored = FindValue(parameter);
    return stored ? *stored : 0;
}

void Animator::CrossFade(AnimatorName state, float seconds, float normalisedTime) {
    if (const auto found = Graph().FindState(state)) return Enter(*found, seconds, normalisedTime);
    Log::Engine().Warning(Object().Name + " has no state " + std::string(state.Text()));
}

void Animator::Rebind() {
    std::ranges::fill(_values, 0);
    Enter(0, 0);
}

// Parameters may be set before the object has ever been active, so this can't wait for OnCreated.
const AnimatorGraph& Animator::Graph() {
    if (!_graph)
        _graph =
            std::make_shared<AnimatorGraph>(AnimatorGraph::Description{.States = {{.Clip = _clip ? *_clip : AnimationClip()}}});
    // Values already set are kept, and added ones begin at 0.
    _values.resize(_graph->ParameterCount());
    return *_graph;
}

float* Animator::FindValue(AnimatorName parameter) {
    if (const auto found = Graph().FindParameter(parameter)) return &_values[*found];
    Log::Engine().Warning(Object().Name + " has no parameter " + std::string(parameter.Text()));
    return nullptr;
}

void Animator::Enter(int state, float blendSeconds, float normalisedTime) {
    const auto& entered = Graph().States()[state];
    // All at once, so that a later change of state allocates nothing.
    if (_poses.empty())
        for (const auto& each : _graph->States()) _poses.push_back(std::make_shared<ClipPose>(each.Clip, Object()));
    _source = std::exchange(_target, state);
    // A start time other than 0 wins over the random one.
    if (entered.StartsAtRandom && normalisedTime == 0) normalisedTime = Random::Shared().Part();
    _mixer.Play(_poses[state], blendSeconds, normalisedTime * entered.Clip->Duration());
    Wake();
}

// With no trigger, end or condition to wait for, a transition is due at once.
bool Animator::IsDue(const AnimatorGraph::Transition& transition) const {
    if (transition.Trigger && _values[*transition.Trigger] == 0) return false;
    if (transition.AtEnd && !_mixer.HasReachedEnd()) return false;
    return std::ranges::all_of(transition.When,
                               [&](const auto& condition) { return condition.Holds(_values[condition.Parameter]); });
}

bool Animator::TakeTransition() {
    // The first exit that is due wins, so their order is their priority. A trigger is cleared only
    // when its transition is taken, and otherwise goes on waiting.
    for (const auto& transition : _graph->States()[_target].Exits) {
        if (!IsDue(transition)) continue;
        if (transition.Trigger) _values[*transition.Trigger] = 0;
        Enter(transition.To, transition.Blend);
        return true;
    }
    return false;
}

void Animator::Wake() {
    if (!_isRunning && IsActive()) Run().Forget();
}

Task<> Animator::Run() {
    _isRunning = true;
    const Clocks& clocks = GetEngine().Get<Clocks>();
    while (co_await Quietly(NextFrame(Ended(), Phase::Animation)) && IsActive()) {
        if (const auto speed = _graph->States()[_target].SpeedParameter) _mixer.SetSpeed(_values[*speed]);
        // Advanced before the transitions are checked, so that a clip ending in this frame can
        // already lead on.
        _mixer.Advance(clocks.Delta(), Object());
        if (!TakeTransition() && _mixer.IsAtRest()) break;
    }
    _isRunning = false;
}
