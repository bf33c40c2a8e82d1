#include "Animation/Animator.h"

#include "Logging/Log.h"
#include "Runtime/Engine.h"

#include <algorithm>
#include <cmath>

void Animator::OnEnabled() {
    if (!_states.empty()) Enter(0, 0);
    if (!_isRunning) Run().Forget();
}

const std::string& Animator::CurrentState() const {
    static const std::string none;
    return _states.empty() ? none : _states[_current].Name;
}

void Animator::SetInteger(std::string_view parameter, int value) {
    if (parameter != _parameter) return Log::Engine().Warning(Object().Name + " has no parameter " + std::string(parameter));
    _value = value;
    ChooseByParameter();
    if (!_isRunning && IsActive()) Run().Forget();
}

void Animator::ChooseByParameter() {
    const auto found =
        std::ranges::find_if(_states, [&](const State& state) { return state.Value == _value && state.Trigger.empty(); });
    if (found != _states.end()) _next = static_cast<int>(found - _states.begin());
}

void Animator::SetTrigger(std::string_view trigger) {
    const auto found = std::ranges::find(_states, trigger, &State::Trigger);
    if (found == _states.end()) return Log::Engine().Warning(Object().Name + " has no trigger " + std::string(trigger));
    Play(found->Name);
}

void Animator::Play(std::string_view state, float normalisedTime) {
    const auto found = std::ranges::find(_states, state, &State::Name);
    if (found == _states.end()) return Log::Engine().Warning(Object().Name + " has no state " + std::string(state));
    Enter(static_cast<int>(found - _states.begin()), normalisedTime);
    if (!_isRunning && IsActive()) Run().Forget();
}

void Animator::Enter(int state, float normalisedTime) {
    _stay.Cancel();
    _stay = CancelSource();
    _current = _next = state;
    const auto& clip = _states[state].Clip;
    _pose = clip ? ClipPose(clip.Share(), Object()) : ClipPose();
    _time = clip ? normalisedTime * clip->Length : 0;
    if (clip) _pose.Apply(_time);
}

// Runs only while a clip moves something or another state is to be entered.
Task<> Animator::Run() {
    _isRunning = true;
    const Clocks& clocks = GetEngine().Get<Loop>().Time();
    while (IsActive()) {
        const auto& clip = _pose.Clip();
        const bool isOver = !clip || (!clip->Loops && _time >= clip->Length);
        if (isOver && !IsInTransition() && !_states.empty() && !_states[_current].Trigger.empty()) ChooseByParameter();
        if (isOver && !IsInTransition()) break;
        if (!co_await Quietly(NextFrame(Ended(), Phase::Animation)) || !IsActive()) break;
        IsInTransition() ? Enter(_next, 0) : Advance(clocks.Delta());
    }
    _isRunning = false;
}

void Animator::Advance(float seconds) {
    const auto clip = _pose.Clip();
    const CancelToken stay = _stay;
    const float before = _time == 0 ? -1 : _time;  // calls at the very start count too
    _time += seconds;
    if (_time < clip->Length || !clip->Loops) {
        _time = std::min(_time, clip->Length);
        _pose.Apply(_time);
        return _pose.MakeCalls(Object(), before, _time, stay);
    }
    _pose.MakeCalls(Object(), before, clip->Length, stay);
    if (stay.IsCancelled()) return;
    _time = clip->Length > 0 ? std::fmod(_time, clip->Length) : 0;
    _pose.Apply(_time);
    _pose.MakeCalls(Object(), -1, _time, stay);
}
