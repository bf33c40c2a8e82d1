#pragma once
#include "Records/Members.h"
#include "Tweens/Ease.h"

#include <vector>

struct MotionSegment {
    float Start = 0, End = 0;  // seconds
    float From = 0, To = 0;
    ::Ease Ease = ::Ease::Linear;
};

// A value that is animated in segments. The segment that began last applies, and holds its end value until the next begins.
class SegmentedMotion {
public:
    SegmentedMotion() = default;
    explicit SegmentedMotion(std::vector<MotionSegment> segments) : _segments(std::move(segments)) {}

    float EndSeconds() const;
    float Evaluate(float seconds) const;  // 0 before the first piece

private:
    std::vector<MotionSegment> _segments;

public:
    using Serialised = Members<SegmentedMotion, &SegmentedMotion::_segments>;
};
