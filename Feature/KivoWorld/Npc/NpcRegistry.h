#pragma once
#include "Assets/AssetReference.h"
#include "Npc/NonverbalVoice.h"
#include "Npc/NpcKey.h"
#include "Npc/NpcLocator.h"
#include "Scene/Template.h"

class Texture;

// What the world knows of one character beforehand.
struct NpcEntry {
    ::NpcKey NpcKey = ::NpcKey::None;
    AssetReference<Template> BodyTemplate;
    std::string DisplayName;  // when no line of the day names the character
    Asset<Texture> Avatar;
    Asset<Texture> QuestIndicatorIcon;
    Asset<Texture> QuestToastIcon;
    std::optional<NpcLocatorKey> LocatorKey;  // of its home
    bool PlacedByContent = false;
    Asset<::NonverbalVoice> NonverbalVoice;

    bool CanBePlaced() const { return LocatorKey || PlacedByContent; }
};

// One row for each character.
struct NpcRegistry {
    static std::shared_ptr<NpcRegistry> Load(Assets& assets, const std::string& path);

    std::vector<NpcEntry> NpcEntries;

    // Of two rows for one character the first counts.
    const NpcEntry* TryGetNpcEntry(NpcKey npcKey) const;
    const NpcEntry& GetNpcEntry(NpcKey npcKey) const;  // throws std::invalid_argument
};
