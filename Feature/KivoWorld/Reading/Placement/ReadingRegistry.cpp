/*
 * Finds the row for a reading key in a table loaded from a record. The first query copies the rows
 * into a map and later ones only search it, so the pointers handed out stay good while the
 * registry keeps that map.
 */
#include "Reading/Placement/ReadingRegistry.h"

#include "Assets/RecordAsset.h"
#include "Foundation/KivoWorldLog.h"

std::shared_ptr<ReadingRegistry> ReadingRegistry::Load(Assets& assets, const std::string& path) {
    return LoadRecord<ReadingRegistry>(assets, path);
}

const ReadingEntry* ReadingRegistry::TryGetReadingEntry(const std::string& readingKey) {
    if (!_readingLookup) BuildLookup();
    const auto found = _readingLookup->find(readingKey);
    return found == _readingLookup->end() ? nullptr : &found->second;
}

void ReadingRegistry::BuildLookup() {
    auto& lookup = _readingLookup.emplace();
    for (const auto& entry : _readingEntries) {
        // A bad row is logged and left out; the others still count.
        if (entry.ReadingKey.empty())
            KivoWorldLog.Error("Encountered a ReadingRegistry entry with an empty reading type");
        else if (!lookup.emplace(entry.ReadingKey, entry).second)
            KivoWorldLog.Error("Encountered duplicate reading type (" + entry.ReadingKey + ")");
    }
}
