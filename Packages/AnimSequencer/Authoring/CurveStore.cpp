/*
 * Looks curves up in a map of copies that the first lookup builds from the list, so a returned
 * pointer lasts only until RegenerateMap() clears them.
 */
#include "AnimSequencer/Authoring/CurveStore.h"

#include <stdexcept>

const CurveSetting* CurveStore::operator[](int id) {
    if (_map.empty()) GenerateMap();
    const auto found = _map.find(id);
    return found == _map.end() ? nullptr : &found->second;
}

void CurveStore::GenerateMap() {
    for (const CurveSetting& setting : CurveSettings)
        if (!_map.emplace(setting.Id, setting).second)
            throw std::invalid_argument("Two curves have the id " + std::to_string(setting.Id));
}

void CurveStore::RegenerateMap() {
    _map.clear();
    GenerateMap();
}
