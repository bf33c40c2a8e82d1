/*
 * Loads the registry of reaction templates and looks entries up by key, in a linear search that
 * stops at the first match.
 */
#include "Reactions/ReactionRegistry.h"

#include "Assets/RecordAsset.h"
#include "Foundation/KivoWorldLog.h"

#include <algorithm>

std::shared_ptr<ReactionRegistry> ReactionRegistry::Load(Assets& assets, const std::string& path) {
    auto registry = LoadRecord<ReactionRegistry>(assets, path);
    // The lookup returns the first entry of a key, so a different address marks a repeat: of the
    // keys A, B, A, the third is logged. It stays in the list.
    for (const auto& entry : registry->ReactionEntries)
        if (registry->TryGetReactionEntry(entry.ReactionKey) != &entry)
            KivoWorldLog.Error("Encountered duplicate reaction key " + std::string(EnumName(entry.ReactionKey)));
    return registry;
}

// The pointer leads into ReactionEntries, so it holds only while that list is unchanged.
const ReactionEntry* ReactionRegistry::TryGetReactionEntry(ReactionKey key) const {
    const auto found = std::ranges::find(ReactionEntries, key, &ReactionEntry::ReactionKey);
    return found == ReactionEntries.end() ? nullptr : &*found;
}

const ReactionEntry& ReactionRegistry::GetReactionEntry(ReactionKey key) const {
    if (const auto* entry = TryGetReactionEntry(key)) return *entry;
    throw std::invalid_argument("No ReactionEntry registered for " + std::string(EnumName(key)));
}
