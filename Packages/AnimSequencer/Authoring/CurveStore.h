#pragma once
#include "Maths/Curve.h"
#include "Records/Members.h"

#include <map>
#include <string>
#include <vector>

struct CurveSetting {
    int Id = 0;
    std::string Name;
    ::Curve Curve;
    bool IsRenaming = false;
};

// Named curves that editing tools offer as eases, found by their ids.
class CurveStore {
public:
    int NextFreeId = 1;
    std::vector<CurveSetting> CurveSettings;  // after changing them: RegenerateMap()

    int GetNextFreeId() { return NextFreeId++; }
    const CurveSetting* operator[](int id);
    void GenerateMap();  // throws std::invalid_argument for an id that comes twice
    void RegenerateMap();

    using Serialised = Members<CurveStore, &CurveStore::NextFreeId, &CurveStore::CurveSettings>;

private:
    std::map<int, CurveSetting> _map;
};
