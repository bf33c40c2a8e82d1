#pragma once
#include "Assets/Asset.h"
#include "Scene/Template.h"

enum class ReactionKey { QuestIndicator, ZonePoiIndicator, VectaCanvas, InteractableIndicator, PropLabel, GreetingIndicator };

struct ReactionEntry {
    ::ReactionKey ReactionKey = ReactionKey::QuestIndicator;
    Asset<Template> Prefab;
};

// The templates of what floats over characters, places and props. Of two entries with one key the first counts.
struct ReactionRegistry {
    static std::shared_ptr<ReactionRegistry> Load(Assets& assets, const std::string& path);

    std::vector<ReactionEntry> ReactionEntries;

    const ReactionEntry* TryGetReactionEntry(ReactionKey key) const;  // null when there is none
    const ReactionEntry& GetReactionEntry(ReactionKey key) const;
};
