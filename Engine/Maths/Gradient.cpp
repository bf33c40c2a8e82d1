/*
 * Samples gradients whose color and alpha have separate keys. At searches both lists the same way
 * and joins the results; Times gathers the points where either list may bend.
 */
#include "Maths/Gradient.h"

#include "Maths/Numbers.h"

#include <algorithm>

namespace {

template <class Key, class Value>
Value ValueAt(const std::vector<Key>& keys, float time, Value Key::* value, Value absent) {
    if (keys.empty()) return absent;
    const auto next = std::ranges::upper_bound(keys, time, {}, &Key::Time);
    if (next == keys.begin()) return keys.front().*value;
    if (next == keys.end()) return keys.back().*value;
    const Key& last = *std::prev(next);
    // Picks the Mix for floats or colors by the field's type. Between keys at 0.2 and 0.6, time
    // 0.3 gives the part 0.25.
    return Mix(last.*value, (*next).*value, (time - last.Time) / (next->Time - last.Time));
}

}  // namespace

Color Gradient::At(float time) const {
    // The color keys' own alpha is replaced here. Without keys the result is opaque white.
    return WithAlpha(ValueAt(ColorKeys, time, &GradientColorKey::Color, Color::White),
                     ValueAt(AlphaKeys, time, &GradientAlphaKey::Alpha, 1.0f));
}

std::vector<float> Gradient::Times() const {
    std::vector<float> times{0, 1};
    for (const GradientColorKey& key : ColorKeys) times.push_back(Clamp01(key.Time));
    for (const GradientAlphaKey& key : AlphaKeys) times.push_back(Clamp01(key.Time));
    std::ranges::sort(times);
    // unique drops only neighbouring repeats, so the sort must come first.
    times.erase(std::ranges::unique(times).begin(), times.end());
    return times;
}

Gradient Gradient::Reversed() const {
    // Reversing the order as well keeps the keys sorted once each time becomes 1 - time.
    Gradient reversed{{ColorKeys.rbegin(), ColorKeys.rend()}, {AlphaKeys.rbegin(), AlphaKeys.rend()}};
    for (GradientColorKey& key : reversed.ColorKeys) key.Time = 1 - key.Time;
    for (GradientAlphaKey& key : reversed.AlphaKeys) key.Time = 1 - key.Time;
    return reversed;
}
