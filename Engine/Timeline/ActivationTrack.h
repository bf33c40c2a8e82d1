#pragma once
#include "Timeline/TimelineTrack.h"

// Its object is active during the clips and inactive between them. When the timeline stops, it is as it was before.
class ActivationTrack final : public TimelineTrack {
public:
    std::vector<TimelineClip> Clips() const override { return _clips; }
    std::unique_ptr<TrackMixer> CreateMixer() const override;

private:
    std::vector<TimelineClip> _clips;

public:
    using Serialised = Extends<ActivationTrack, TimelineTrack, &ActivationTrack::_clips>;
};
