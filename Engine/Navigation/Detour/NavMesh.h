#pragma once
#include "Navigation/NavMeshShape.h"

#include <memory>
#include <optional>

#include <recastnavigation/DetourNavMeshQuery.h>

// Convex polygons that cover all places where an agent's centre may be.
class NavMesh {
public:
    struct Point {
        Vector3 Position;
        dtPolyRef Polygon;
    };

    // Null when nothing is left to walk on.
    static std::shared_ptr<NavMesh> Build(const NavMeshShape& shape, const NavMeshSettings& settings);

    std::optional<Point> Nearest(const Vector3& point, float maxDistance) const;
    dtNavMeshQuery* Query() { return &_query; }
    const dtQueryFilter* Filter() const { return &_filter; }

private:
    dtNavMesh _polygons;
    dtNavMeshQuery _query;
    dtQueryFilter _filter;
};
