// Plays clips on its object, one at a time, in scaled game time. Costs nothing while it rests.
#pragma once
#include "Animation/ClipMixer.h"
#include "Scene/Component.h"
#include "Tasks/Task.h"

class ClipPlayer final : public Component {
public:
    // From the start, in place of what played. The callback hears only of an end that came by itself.
    void Play(std::shared_ptr<const AnimationClip> clip, std::function<void()> onComplete = {});
    // Blends over from what played last. A clip that is already playing goes on undisturbed.
    void CrossFade(std::shared_ptr<const AnimationClip> clip, float seconds);
    // The object stays as it is.
    void Stop();
    // Shows the clip's last pose and stops, without its calls.
    void JumpToEnd();

    bool IsPlaying() const { return _isPlaying; }
    bool IsPlaying(const std::shared_ptr<const AnimationClip>& clip) const { return _isPlaying && _mixer.Pose()->Clip() == clip; }
    float Time() const { return _mixer.Time(); }

protected:
    void OnDisabled() override { Stop(); }

private:
    void Begin(std::shared_ptr<const AnimationClip> clip, float fadeSeconds, std::function<void()> onComplete);
    Task<> Run(CancelToken run);

    ClipMixer _mixer;
    std::function<void()> _onComplete;
    CancelSource _run;
    bool _isPlaying = false;
};
