#pragma once
#include "Maths/Curve.h"
#include "Timeline/TimelineTrack.h"

// Full for most of the time, then a smooth fall to none.
inline Curve DefaultGlowCurve() { return {{{0, 1}, {0.83f, 1}, {1, 0}}}; }

struct UnlockGlowClip {
    double Start = 0, Duration = 0;
    Curve GlowCurve = DefaultGlowCurve();  // over the times 0 to 1
};

// Makes the UnlockGlowTarget of the bound object glow. Clips that overlap add up, and a stopped timeline leaves no glow behind.
class UnlockGlowTrack final : public TimelineTrack {
public:
    std::vector<TimelineClip> Clips() const override;
    std::unique_ptr<TrackMixer> CreateMixer() const override;

private:
    std::vector<UnlockGlowClip> _clips;

public:
    using Serialised = Extends<UnlockGlowTrack, TimelineTrack, &UnlockGlowTrack::_clips>;
};
