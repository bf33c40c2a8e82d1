/*
 * Keeps a stack of playing clips in which newer ones fade in over older ones, and sends the newest
 * clip's messages as its time passes them. Advance moves the layers on, Apply poses the object
 * from the lowest visible layer up, and the calls come last, since a message may itself play or
 * interrupt a clip. Play and Interrupt both raise _generation, by which MakeCalls notices that its
 * clip has been superseded.
 */
#include "Animation/ClipMixer.h"

#include "Scene/SceneObject.h"

#include <cmath>
#include <utility>

namespace {

constexpr float BeforeTheStart = -1;  // so that calls at time 0 are made too

}  // namespace

void ClipMixer::Play(std::shared_ptr<ClipPose> pose, float fadeSeconds, float time) {
    Interrupt();
    _layers.reserve(4);  // at the first clip, so that the first blends allocate nothing
    _layers.push_back({.Pose = std::move(pose), .Time = time, .FadeSeconds = _layers.empty() ? 0 : fadeSeconds});
    // Starting at 1.5 counts the calls up to and including 1.5 as made. Only a start at 0 still
    // makes its own.
    _calledUpTo = time == 0 ? BeforeTheStart : time;
    if (_layers.back().Weight() == 1) Apply();
}

bool ClipMixer::Advance(float seconds, SceneObject& object) {
    if (_layers.empty()) return true;
    bool newestBeganAgain = false;
    for (auto& layer : _layers) newestBeganAgain = layer.Advance(seconds);
    Apply();

    if (newestBeganAgain) {
        // In a loop of 2 seconds, a step from 1.9 to 2.2 first makes the calls after 1.9 up to 2,
        // then those from 0 up to 0.2.
        if (!MakeCalls(object, Pose()->Clip()->Duration())) return false;
        _calledUpTo = BeforeTheStart;
    }
    return MakeCalls(object, Time());
}

bool ClipMixer::Layer::Advance(float seconds) {
    const AnimationClip& clip = *Pose->Clip();
    Age += seconds;
    Time += seconds * Speed;
    if (Time < clip.Duration()) return false;

    HasReachedEnd = true;
    const bool beginsAgain = clip.Loops && clip.Duration() > 0;
    Time = beginsAgain ? std::fmod(Time, clip.Duration()) : clip.Duration();
    return beginsAgain;
}

void ClipMixer::Apply() {
    // Stops at the oldest layer at the latest: that one began without a fade, or had full weight
    // when those below it were erased.
    auto covering = _layers.end() - 1;
    while (covering->Weight() < 1) --covering;
    _layers.erase(_layers.begin(), covering);

    _layers.front().Pose->Apply(_layers.front().Time);
    for (std::size_t i = 1; i < _layers.size(); ++i)
        _layers[i].Pose->Blend(_layers[i].Time, _layers[i].Weight(), *_layers[i - 1].Pose);
}

bool ClipMixer::MakeCalls(SceneObject& object, float upTo) {
    const auto clip = Pose()->Clip();  // a call may replace it
    const unsigned generation = _generation;
    // Moved on before the calls, because a call that plays a clip sets this anew, and that value
    // must stay.
    const float from = std::exchange(_calledUpTo, upTo);
    for (const auto& call : clip->Calls)
        if (call.Time > from && call.Time <= upTo && generation == _generation) object.SendMessage(call.Method, call.Text);
    return generation == _generation;
}
