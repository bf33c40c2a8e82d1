/*
 * Moves style values from old to new as time passes. Start records a transition if the settings
 * name one and the values can be mixed, and Advance works out each value for the time given,
 * writes it and drops what has ended. Write puts the values of the last Advance into a style again
 * without moving time on. Start removes an earlier transition of the same property first, so there
 * is at most one for each. The times handed to Start and Advance must come from the same clock, in
 * seconds.
 */
#include "Elements/StyleTransitions.h"

#include "Tweens/Ease.h"

#include <algorithm>
#include <cmath>

namespace {

// The y of the curve through (0, 0), (x1, y1), (x2, y2) and (1, 1) at x.
float CubicBezier(float x1, float y1, float x2, float y2, float x) {
    // One coordinate of the curve at t. The end points are 0 and 1, so the first term drops out
    // and the last is just t * t * t.
    const auto at = [](float a, float b, float t) { return 3 * a * t * (1 - t) * (1 - t) + 3 * b * t * t * (1 - t) + t * t * t; };
    float low = 0, high = 1;
    // Halving works because x never falls as t grows while x1 and x2 lie within 0 to 1. After 20
    // rounds t is known to about a millionth.
    for (int i = 0; i < 20; ++i) {
        const float middle = (low + high) / 2;
        (at(x1, x2, middle) < x ? low : high) = middle;
    }
    return at(y1, y2, (low + high) / 2);
}

float Shaped(StyleEasing easing, float part) {
    switch (easing) {
        case StyleEasing::Linear:
            return part;
        case StyleEasing::Ease:
            return CubicBezier(0.25f, 0.1f, 0.25f, 1, part);
        case StyleEasing::EaseIn:
            return CubicBezier(0.42f, 0, 1, 1, part);
        case StyleEasing::EaseOut:
            return CubicBezier(0, 0, 0.58f, 1, part);
        case StyleEasing::EaseInOut:
            return CubicBezier(0.42f, 0, 0.58f, 1, part);
        case StyleEasing::EaseInBack:
            return Eased(Ease::InBack, part);
        case StyleEasing::EaseOutBack:
            return Eased(Ease::OutBack, part);
        case StyleEasing::EaseOutBounce:
            return Eased(Ease::OutBounce, part);
    }
    return part;
}

// Lists repeat when they are shorter than the list of properties.
template <class T>
T At(const std::vector<T>& list, std::size_t index, T otherwise) {
    // With two durations, the third property has index 2 and takes 2 % 2 = 0, the first one. The
    // test for an empty list also prevents a division by zero.
    return list.empty() ? otherwise : list[index % list.size()];
}

// Where the settings name the property. The last entry that covers it counts.
std::optional<std::size_t> EntryFor(StyleProperty property, const Style& settings) {
    const auto& covered = settings.TransitionProperty;
    const auto entry = std::find_if(covered.rbegin(), covered.rend(),
                                    [property](StyleProperty other) { return other == property || other == EveryProperty; });
    if (entry == covered.rend()) return {};
    // Turns the reverse iterator into an index from the front: a hit on the last of three entries
    // gives 3 - 0 - 1 = 2.
    return std::size_t(covered.rend() - entry - 1);
}

}  // namespace

bool StyleTransitions::Start(StyleProperty property, const Style& settings, const StyleValue& from, const StyleValue& to,
                             double now) {
    const auto index = EntryFor(property, settings);
    if (!index) return false;
    const float duration = At(settings.TransitionDuration, *index, 0.0f), delay = At(settings.TransitionDelay, *index, 0.0f);
    // A negative delay can use up the duration: 0.2 and -0.2 leave nothing to show. Mix is called
    // only to see whether it gives a value, which Advance relies on when it dereferences the
    // result.
    if (duration + delay <= 0 || !InfoOf(property).Mix(from, to, 0)) return false;
    // Comes after the checks, so a refused Start leaves a transition that is already running
    // untouched.
    Stop(property);
    // Value begins as `from`, so Write shows the old value during the delay. With a duration of 1
    // and a delay of -0.25 the start lies in the past, and the transition begins a quarter of the
    // way in.
    _running.push_back({property, At(settings.TransitionEasing, *index, StyleEasing::Ease), now + delay, std::max(duration, 0.0f),
                        from, to, from});
    return true;
}

void StyleTransitions::Stop(StyleProperty property) {
    std::erase_if(_running, [property](const Transition& one) { return one.Property == property; });
}

bool StyleTransitions::IsCutOff(StyleProperty property, const Style& settings) const {
    return std::ranges::find(_running, property, &Transition::Property) != _running.end() && !EntryFor(property, settings);
}

StyleTransitions::Progress StyleTransitions::Advance(double now, Style& shown) {
    Progress progress;
    for (auto& one : _running) {
        const double since = now - one.StartsAt;
        if (since < 0) continue;
        const auto& info = InfoOf(one.Property);
        // Also catches a duration of 0 before the division below. The end value is copied rather
        // than mixed, so it is reached exactly.
        if (since >= one.Duration) {
            one.Value = one.To;
            progress.Ended.set(std::size_t(one.Property));
        } else
            one.Value = *info.Mix(one.From, one.To, Shaped(one.Easing, float(since / one.Duration)));
        info.Write(shown, one.Value);
        progress.Effect = progress.Effect | info.Effect;
        progress.AffectsDescendants |= info.IsInherited;
    }
    // Filtering by property is enough because no two entries share one.
    std::erase_if(_running, [&](const Transition& one) { return progress.Ended[std::size_t(one.Property)]; });
    return progress;
}

void StyleTransitions::Write(Style& shown) const {
    for (const auto& one : _running) InfoOf(one.Property).Write(shown, one.Value);
}
