#include "Animation/Animator.h"

#include "Logging/Log.h"
#include "Runtime/Engine.h"

#include <algorithm>
#include <cmath>

void Animator::OnCreated() {
    if (!_states.empty()) Enter(0, 0);
}

void Animator::OnEnabled() {
    if (!_isRunning) Run().Forget();
}

const std::string& Animator::CurrentState() const {
    static const std::string none;
    return _states.empty() ? none : _states[_current].Name;
}

void Animator::SetInteger(std::string_view parameter, int value) {
    if (parameter != _parameter) return Log::Engine().Warning(Object().Name + " has no parameter " + std::string(parameter));
    _value = value;
    const auto found = std::ranges::find(_states, value, &State::Value);
    if (found != _states.end()) _next = static_cast<int>(found - _states.begin());
    if (!_isRunning && IsActive()) Run().Forget();
}

void Animator::Play(std::string_view state, float normalisedTime) {
    const auto found = std::ranges::find(_states, state, &State::Name);
    if (found == _states.end()) return Log::Engine().Warning(Object().Name + " has no state " + std::string(state));
    Enter(static_cast<int>(found - _states.begin()), normalisedTime);
    if (!_isRunning && IsActive()) Run().Forget();
}

void Animator::Enter(int state, float normalisedTime) {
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
        if (!IsInTransition() && (!clip || (!clip->Loops && _time >= clip->Length))) break;
        co_await Quietly(NextFrame(Ended(), Phase::Animation));
        if (!IsActive()) break;
        if (IsInTransition()) {
            Enter(_next, 0);
            continue;
        }
        _time += clocks.Delta();
        const float length = _pose.Clip()->Length;
        _pose.Apply(_time < length || !_pose.Clip()->Loops || length <= 0 ? std::min(_time, length)
                                                                          : _time = std::fmod(_time, length));
    }
    _isRunning = false;
}
