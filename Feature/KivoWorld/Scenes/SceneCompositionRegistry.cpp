/*
 * Finds which scenes make up a place from its id, and refuses an id that has no entry.
 */
#include "Scenes/SceneCompositionRegistry.h"

#include "Records/EnumNames.h"

#include <stdexcept>
#include <utility>

const SceneComposition& SceneCompositionRegistry::GetComposition(SceneId id) const {
    for (auto entry = Entries.rbegin(); entry != Entries.rend(); ++entry)
        if (entry->Id == id) return entry->Composition;
    // An id without a name is reported by its number.
    const std::string name(EnumName(id));
    throw std::invalid_argument("No SceneComposition registered for " +
                                (name.empty() ? std::to_string(std::to_underlying(id)) : name));
}
