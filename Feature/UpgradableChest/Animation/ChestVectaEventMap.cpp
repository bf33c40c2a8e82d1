/*
 * Looks up the reaction to an event; the pointer leads into the map's own list.
 */
#include "Animation/ChestVectaEventMap.h"

#include <algorithm>

const VectaEventReation* ChestVectaEventMap::GetReaction(std::string_view eventName) const {
    const auto found = std::ranges::find(_events, eventName, &VectaEventReation::EventName);
    return found == _events.end() ? nullptr : &*found;
}
