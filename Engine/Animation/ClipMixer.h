// Advances the clips that play on one object, for the clip player and the animator alike. The newest clip fades in over those
// that came before it, which play on beneath until it has replaced them.
#pragma once
#include "Animation/ClipPose.h"

class ClipMixer {
public:
    // Makes this the newest clip. Without a fade the object takes its pose at once.
    void Play(std::shared_ptr<ClipPose> pose, float fadeSeconds = 0, float time = 0);
    // Of the newest clip. It doesn't change how long a fade takes.
    void SetSpeed(float speed) { _layers.back().Speed = speed; }

    // Poses the object, then makes the calls that the newest clip has passed. False when one of them played another clip or
    // interrupted this one, which also drops the remaining calls.
    bool Advance(float seconds, SceneObject& object);
    void Interrupt() { ++_generation; }

    // These ask about the newest clip.
    std::shared_ptr<ClipPose> Pose() const { return _layers.empty() ? nullptr : _layers.back().Pose; }
    float Time() const { return _layers.empty() ? 0 : _layers.back().Time; }
    bool HasReachedEnd() const { return _layers.empty() || _layers.back().HasReachedEnd; }  // of a loop: at least once

    bool IsBlending() const { return _layers.size() > 1; }
    // Advancing would change nothing any more.
    bool IsAtRest() const { return !IsBlending() && HasReachedEnd() && !(Pose() && Pose()->Clip()->Loops); }

private:
    struct Layer {
        std::shared_ptr<ClipPose> Pose;
        float Time = 0, Speed = 1;
        float FadeSeconds = 0, Age = 0;
        bool HasReachedEnd = false;

        float Weight() const { return Age >= FadeSeconds ? 1 : Age / FadeSeconds; }
        bool Advance(float seconds);  // true when a loop began again
    };

    void Apply();
    bool MakeCalls(SceneObject& object, float upTo);

    std::vector<Layer> _layers;  // the oldest first
    float _calledUpTo = 0;       // a time of the newest clip
    unsigned _generation = 0;
};
