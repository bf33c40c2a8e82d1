#pragma once
#include "Foundation/SceneId.h"
#include "Reading/Placement/ReadingLocator.h"

// Chooses the spot for one reading: one that fits its prop and lies near its quest's giver. Where there is none it logs that and
// takes the next best, since a quest without its reading couldn't be finished.
struct ReadingLocatorChoice {
    std::string QuestKey, ReadingKey;
    ::SceneId SceneId = ::SceneId::None;
    ReadingPlacementSurface SupportedSurfaces = ReadingPlacementSurface::Both;
    Vector3 GiverPosition{0};
    float MaximumDistance = 0;

    // A quest gets the same spot for as long as the same ones are free. Null only if none is.
    ReadingLocator* From(std::vector<ReadingLocator*> freeLocators) const;

    // The FNV-1a hash of the text's UTF-16 code units, modulo the count.
    static std::size_t GetStableIndex(std::string_view value, std::size_t count);
};
