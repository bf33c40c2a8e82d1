/*
 * Loads the table of gem box types and looks up rows by type, through a map that the first lookup
 * builds from the serialised list.
 */
#include "Gems/GemBoxRegistry.h"

#include "Assets/RecordAsset.h"
#include "Foundation/KivoWorldLog.h"

#include <fmt/format.h>

std::shared_ptr<GemBoxRegistry> GemBoxRegistry::Load(Assets& assets, const std::string& path) {
    return LoadRecord<GemBoxRegistry>(assets, path);
}

const GemBoxRegistry::Entry* GemBoxRegistry::TryGetGemBoxEntry(GemBoxType type) {
    if (_byType.empty())
        for (const auto& entry : _gemBoxEntries)
            if (!_byType.emplace(entry.GemBoxType, entry).second)
                KivoWorldLog.Error(fmt::format("Encountered a duplicate gem box type {}", EnumName(entry.GemBoxType)));
    const auto found = _byType.find(type);
    // The pointer stays valid as long as the registry does, since the map isn't changed once it
    // has rows.
    return found == _byType.end() ? nullptr : &found->second;
}
