/*
 * Builds the polygons that agents walk on from ground triangles and obstacle prisms, and finds the
 * nearest point on them. Recast turns the ground into a grid of cells, takes out those in
 * obstacles and near edges, and traces the rest into polygons. These are packed into a single
 * Detour tile, which the queries then search. A failed building step throws, while a shape that
 * leaves nothing to walk on gives null.
 */
#include "Navigation/Detour/NavMesh.h"

#include "Maths/Bounds.h"

#include <algorithm>
#include <cmath>
#include <numeric>
#include <stdexcept>

#include <recastnavigation/DetourNavMeshBuilder.h>
#include <recastnavigation/Recast.h>

namespace {

constexpr float CellHeight = 0.02f;
constexpr float SteepestSlope = 40;   // degrees
constexpr float SmallestIsland = 2;   // square metres
constexpr float OutlineError = 1.1f;  // cells by which a simplified edge may stray
constexpr int MostSearchNodes = 2048;

void Require(bool succeeded, const char* step) {
    if (!succeeded) throw std::runtime_error(std::string("The navigation mesh could not be built: ") + step + " failed");
}

// Recast's way from triangles to polygons: through a grid of cells, of which the blocked ones are taken away.
class PolygonBuilder {
public:
    PolygonBuilder(const NavMeshShape& shape, const NavMeshSettings& settings) : _settings(settings) {
        Rasterize(shape.Ground);
        for (const auto& obstacle : shape.Obstacles) Block(obstacle);
        // Comes after blocking, so that the agent's radius is kept from obstacles as well as from
        // the ground's edges. It is rounded up to whole cells: with cells of 0.15, a radius of 0.5
        // takes away 4.
        Require(rcErodeWalkableArea(&_context, int(std::ceil(settings.AgentRadius / settings.CellSize)), _cells), "eroding");
        TracePolygons();
    }

    rcPolyMesh Polygons;

private:
    void Rasterize(const std::vector<Vector3>& corners) {
        Bounds bounds{corners.front(), corners.front()};
        for (const Vector3& corner : corners) bounds.Enclose(corner);
        // Heights are rounded up to whole cells. This puts the lowest ground just beneath the top of one.
        bounds.Min.y -= CellHeight * 0.99f;
        bounds.Max.y += _settings.AgentHeight;

        int width = 0, depth = 0;
        rcCalcGridSize(&bounds.Min.x, &bounds.Max.x, _settings.CellSize, &width, &depth);
        rcHeightfield solid;
        Require(rcCreateHeightfield(&_context, solid, width, depth, &bounds.Min.x, &bounds.Max.x, _settings.CellSize, CellHeight),
                "making the grid");

        const int cornerCount = int(corners.size()), triangleCount = cornerCount / 3;
        std::vector<int> indices(corners.size());
        // Each triangle brings its own three corners, so the indices merely count up.
        std::iota(indices.begin(), indices.end(), 0);
        // All triangles start as unwalkable, and the next call marks those that are flat enough.
        // It goes by the upward part of the normal, so a triangle whose corners run the other way
        // round stays unwalkable.
        std::vector<unsigned char> areas(triangleCount, RC_NULL_AREA);
        rcMarkWalkableTriangles(&_context, SteepestSlope, &corners[0].x, cornerCount, indices.data(), triangleCount,
                                areas.data());
        Require(rcRasterizeTriangles(&_context, &corners[0].x, areas.data(), triangleCount, solid), "rasterizing");

        // Both are cut to whole cells: a step of 0.08 is 4 cells of 0.02.
        const int height = int(_settings.AgentHeight / CellHeight), step = int(_settings.StepHeight / CellHeight);
        Require(rcBuildCompactHeightfield(&_context, height, step, solid, _cells), "compacting");
    }

    // Blocks the ground heights at which an agent would bump into the prism. With the default
    // settings, one from 0.5 to 1 blocks ground from -1.3 to 0.92: lower down the agent fits
    // beneath it, higher up it can step onto it.
    void Block(const NavMeshShape::Obstacle& obstacle) {
        rcMarkConvexPolyArea(&_context, &obstacle.Outline[0].x, int(obstacle.Outline.size()),
                             obstacle.Bottom - _settings.AgentHeight, obstacle.Top - _settings.StepHeight, RC_NULL_AREA, _cells);
    }

    void TracePolygons() {
        // An area in cells: 2 / (0.15 * 0.15) is cut to 88. Isolated regions below that are
        // dropped, and those below four times as much are merged with a neighbour where possible.
        const int smallestIsland = int(SmallestIsland / (_settings.CellSize * _settings.CellSize));
        Require(rcBuildDistanceField(&_context, _cells), "measuring distances");
        Require(rcBuildRegions(&_context, _cells, 0, smallestIsland, 4 * smallestIsland), "finding regions");
        rcContourSet outlines;
        Require(rcBuildContours(&_context, _cells, OutlineError, 0, outlines), "tracing outlines");
        if (outlines.nconts == 0) return;
        Require(rcBuildPolyMesh(&_context, outlines, DT_VERTS_PER_POLYGON, Polygons), "making polygons");
        std::fill_n(Polygons.flags, Polygons.npolys, 1);  // queries pass over polygons without any flag
    }

    const NavMeshSettings& _settings;
    rcContext _context{false};
    rcCompactHeightfield _cells;
};

// The result points into the polygons' arrays instead of copying them, so they must live until the
// tile is packed.
dtNavMeshCreateParams DescribeTile(const rcPolyMesh& polygons, const NavMeshSettings& settings) {
    dtNavMeshCreateParams tile{};
    tile.verts = polygons.verts;
    tile.vertCount = polygons.nverts;
    tile.polys = polygons.polys;
    tile.polyAreas = polygons.areas;
    tile.polyFlags = polygons.flags;
    tile.polyCount = polygons.npolys;
    tile.nvp = polygons.nvp;
    std::ranges::copy(polygons.bmin, tile.bmin);
    std::ranges::copy(polygons.bmax, tile.bmax);
    tile.cs = polygons.cs;
    tile.ch = polygons.ch;
    tile.walkableHeight = settings.AgentHeight;
    tile.walkableRadius = settings.AgentRadius;
    tile.walkableClimb = settings.StepHeight;
    tile.buildBvTree = true;
    return tile;
}

}  // namespace

std::shared_ptr<NavMesh> NavMesh::Build(const NavMeshShape& shape, const NavMeshSettings& settings) {
    // Rasterize reads the first corner, so it can't do without any.
    if (shape.Ground.empty()) return nullptr;
    const PolygonBuilder builder(shape, settings);
    if (builder.Polygons.npolys == 0) return nullptr;

    auto tile = DescribeTile(builder.Polygons, settings);
    unsigned char* data = nullptr;
    int size = 0;
    Require(dtCreateNavMeshData(&tile, &data, &size), "packing");
    auto mesh = std::make_shared<NavMesh>();
    // From here on the mesh owns the packed data and frees it. The query keeps a pointer to the
    // mesh's polygons, which is why both are set up in their final place on the heap.
    Require(dtStatusSucceed(mesh->_polygons.init(data, size, DT_TILE_FREE_DATA)), "loading");
    Require(dtStatusSucceed(mesh->_query.init(&mesh->_polygons, MostSearchNodes)), "preparing queries");
    return mesh;
}

std::optional<NavMesh::Point> NavMesh::Nearest(const Vector3& point, float maxDistance) const {
    const Vector3 extents(maxDistance);
    Point nearest{};
    _query.findNearestPoly(&point.x, &extents.x, &_filter, &nearest.Polygon, &nearest.Position.x);
    // Detour searches a box, whose corners lie beyond maxDistance: with 1, a point that is 0.8
    // away along both x and z is found, but is 1.13 away and doesn't count. The polygon stays 0
    // when the box is empty.
    if (nearest.Polygon == 0 || Distance(point, nearest.Position) > maxDistance) return std::nullopt;
    return nearest;
}
