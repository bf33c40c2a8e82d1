// Plays clips on its object, one at a time, in scaled game time. Costs nothing while it rests.
#pragma once
#include "Animation/ClipPose.h"
#include "Scene/Component.h"
#include "Tasks/Task.h"

class ClipPlayer final : public Component {
public:
    // Replaces the present clip. The callback runs only if the clip plays to its end.
    void Play(std::shared_ptr<const AnimationClip> clip, std::function<void()> onComplete = {});
    // Like Play, but goes on undisturbed if that clip is already playing.
    void CrossFade(std::shared_ptr<const AnimationClip> clip, float /*seconds*/) {
        if (!_isPlaying || clip != _pose.Clip()) Play(std::move(clip));
    }
    // Leaves the object in its present pose.
    void Stop();
    // Shows the clip's last pose and stops, without its calls.
    void JumpToEnd();

    bool IsPlaying() const { return _isPlaying; }
    float Time() const { return _time; }

protected:
    void OnDisabled() override { Stop(); }

private:
    Task<> Run();
    void Advance(float seconds);
    void MakeCalls(float from, float to) { _pose.MakeCalls(Object(), from, to, _run); }

    ClipPose _pose;
    std::function<void()> _onComplete;
    CancelSource _run;
    float _time = 0;
    bool _isPlaying = false;
};
