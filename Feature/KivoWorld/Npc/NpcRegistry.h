#pragma once
#include "Npc/NpcKey.h"

#include <vector>

// What the world knows of one character beforehand.
struct NpcEntry {
    ::NpcKey NpcKey = NpcKey::None;
    std::string BodyTemplate;  // its file
    std::string DisplayName;   // when no line of the day names the character
    std::string LocatorKey;    // of its home, if it has one
    bool PlacedByContent = false;

    bool CanBePlaced() const { return !LocatorKey.empty() || PlacedByContent; }
};

// One row for each character.
struct NpcRegistry {
    std::vector<NpcEntry> NpcEntries;

    const NpcEntry* Find(::NpcKey npcKey) const {
        for (const auto& entry : NpcEntries)
            if (entry.NpcKey == npcKey) return &entry;
        return nullptr;
    }
};
