#include "Display/DamageTracker.h"

#include "Display/DrawItem.h"
#include "Display/Material.h"

#include <algorithm>
#include <span>
#include <utility>

#include <glm/common.hpp>

namespace {

// With a pixel to spare for smoothed edges. Some items reach beyond the bounds of their mesh, and may be anywhere.
Rect AreaOnScreen(const DrawItem& item, Vector2 screen) {
    if (item.IsInView || !item.Instances.empty()) return Rect::Between({0, 0}, screen);
    const Bounds box = item.Mesh->GetBounds().Transformed(item.Place);
    return Rect::Between(glm::clamp(glm::floor(Vector2(box.Min)) - 1.0f, Vector2(0), screen),
                         glm::clamp(glm::ceil(Vector2(box.Max)) + 1.0f, Vector2(0), screen));
}

void EncloseDamage(std::optional<Rect>& damage, const Rect& area) {
    if (!(area.Width > 0 && area.Height > 0)) return;  // also where a place isn't a number
    damage = damage ? Rect::Between(glm::min(damage->Min(), area.Min()), glm::max(damage->Max(), area.Max())) : area;
}

}  // namespace

std::optional<Rect> DamageTracker::Compare(const Fingerprint& background, const DrawList& items, Vector2 screen) {
    _before.swap(_now);
    _now.clear();
    for (const auto& item : items.Items()) {
        Fingerprint content;
        content.Add(item);
        _now.push_back({content, AreaOnScreen(item, screen), item.Material->GetShader().IsAnimated()});
    }
    if (std::exchange(_background, background) != background) return {};

    // What both frames begin and end with stays; all between is damaged, where it was and where it is.
    const auto isSame = [](const Painted& a, const Painted& b) { return a.Content == b.Content && !a.IsAnimated; };
    const auto [firstBefore, firstNow] = std::ranges::mismatch(_before, _now, isSame);
    const auto [lastBefore, lastNow] = std::mismatch(_before.rbegin(), std::reverse_iterator(firstBefore), _now.rbegin(),
                                                     std::reverse_iterator(firstNow), isSame);

    std::optional<Rect> damage;
    for (const auto changed : {std::span(firstBefore, lastBefore.base()), std::span(firstNow, lastNow.base())})
        for (const Painted& painted : changed) EncloseDamage(damage, painted.Area);
    return damage;
}
