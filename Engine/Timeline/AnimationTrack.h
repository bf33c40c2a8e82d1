#pragma once
#include "Animation/AnimationClip.h"
#include "Timeline/TimelineTrack.h"

// Poses its object by clips, given in the order of their starts. The first pose holds before them, and each clip's last pose
// after it. A timeline that is stopped early leaves the object as the end would have.
class AnimationTrack final : public TimelineTrack {
public:
    struct Entry {
        double Start = 0;
        AnimationClip Clip;
    };

    std::vector<TimelineClip> Clips() const override;
    std::unique_ptr<TrackMixer> CreateMixer() const override;

private:
    std::vector<Entry> _clips;

public:
    using Serialised = Extends<AnimationTrack, TimelineTrack, &AnimationTrack::_clips>;
};
