/*
 * Samples a value made of timed segments, which may be stored in any order.
 */
#include "UI/Motion/SegmentedMotion.h"

#include "Maths/Numbers.h"

float SegmentedMotion::EndSeconds() const {
    float end = 0;
    for (const auto& segment : _segments) end = std::max(end, segment.End);
    return end;
}

float SegmentedMotion::Evaluate(float seconds) const {
    float value = 0, lastStart = -1;
    for (const auto& segment : _segments) {
        // Of two segments with the same start, the one stored first wins.
        if (seconds < segment.Start || segment.Start <= lastStart) continue;
        // A segment without length counts as finished, which avoids dividing by zero.
        const float part = segment.Start >= segment.End ? 1 : Clamp01((seconds - segment.Start) / (segment.End - segment.Start));
        value = Mix(segment.From, segment.To, Eased(segment.Ease, part));
        lastStart = segment.Start;
    }
    return value;
}
