/*
 * Loads the table of characters and finds rows in it by a linear search. Duplicates are reported
 * but stay in the table.
 */
#include "Npc/NpcRegistry.h"

#include "Assets/RecordAsset.h"
#include "Display/Texture.h"
#include "Foundation/KivoWorldLog.h"

#include <algorithm>

#include <fmt/format.h>

std::shared_ptr<NpcRegistry> NpcRegistry::Load(Assets& assets, const std::string& path) {
    auto registry = LoadRecord<NpcRegistry>(assets, path);
    // A row is a duplicate if the search for its key stops at another row. With Mirra in rows 2
    // and 5, only row 5 is logged.
    for (const auto& entry : registry->NpcEntries)
        if (registry->TryGetNpcEntry(entry.NpcKey) != &entry)
            KivoWorldLog.Error(fmt::format("Encountered duplicate NPC key ({})", EnumName(entry.NpcKey)));
    return registry;
}

const NpcEntry* NpcRegistry::TryGetNpcEntry(NpcKey npcKey) const {
    const auto found = std::ranges::find(NpcEntries, npcKey, &NpcEntry::NpcKey);
    // Points into NpcEntries, so it holds only while the vector is unchanged.
    return found == NpcEntries.end() ? nullptr : &*found;
}

const NpcEntry& NpcRegistry::GetNpcEntry(NpcKey npcKey) const {
    if (const auto* entry = TryGetNpcEntry(npcKey)) return *entry;
    throw std::invalid_argument(fmt::format("No NpcEntry registered for {}", EnumName(npcKey)));
}
