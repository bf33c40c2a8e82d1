/*
 * Narrows the free locators by surface, then by distance from the giver, and picks one of the rest
 * by a hash of the quest's key. If no surface fits, all free locators stay in play; if none is in
 * range, the nearest is taken.
 */
#include "Reading/Placement/ReadingLocatorChoice.h"

#include "Foundation/KivoWorldLog.h"
#include "Records/EnumNames.h"
#include "UI/TextCharacters.h"

#include <algorithm>
#include <cmath>

#include <fmt/format.h>

ReadingLocator* ReadingLocatorChoice::From(std::vector<ReadingLocator*> freeLocators) const {
    const auto fits = [&](const ReadingLocator* locator) { return locator->Fits(SupportedSurfaces); };
    if (std::ranges::any_of(freeLocators, fits))
        std::erase_if(freeLocators, std::not_fn(fits));
    else
        KivoWorldLog.Error(fmt::format("No free compatible reading locator exists in scene ({}) for reading type ({})",
                                       EnumName(SceneId), ReadingKey));
    if (freeLocators.empty()) return nullptr;
    // The index below means the same spot only if the order doesn't depend on how the caller
    // listed them.
    std::ranges::sort(freeLocators, {}, &ReadingLocator::Key);

    const auto squaredDistance = [&](const ReadingLocator* locator) {
        const Vector3 offset = locator->Position() - GiverPosition;
        // Height is left out, so a spot on another floor can count as near.
        return offset.x * offset.x + offset.z * offset.z;
    };
    auto inRange = freeLocators;
    // Comparing squares saves the root: an offset of 3 and 4 gives 25, which is still in range for
    // a maximum of 5.
    std::erase_if(inRange, [&](const auto* locator) { return squaredDistance(locator) > MaximumDistance * MaximumDistance; });
    if (!inRange.empty()) return inRange[GetStableIndex(QuestKey, inRange.size())];

    ReadingLocator* nearest = *std::ranges::min_element(freeLocators, {}, squaredDistance);
    KivoWorldLog.Error(
        fmt::format("No free compatible reading locator is within {} units of the questgiver for reading type ({}); "
                    "using nearest locator ({}) at {} units",
                    MaximumDistance, ReadingKey, nearest->Key(), std::sqrt(squaredDistance(nearest))));
    return nearest;
}

std::size_t ReadingLocatorChoice::GetStableIndex(std::string_view value, std::size_t count) {
    std::uint32_t hash = 2166136261;
    // Unsigned overflow wraps, as the hash needs. The count must not be 0, which From ensures by
    // checking for an empty list.
    for (const char16_t unit : ToUtf16(value)) hash = (hash ^ unit) * 16777619;
    return hash % count;
}
