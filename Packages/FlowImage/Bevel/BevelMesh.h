#pragma once
#include "Canvas/MeshBuilder.h"
#include "FlowImage/ShapeFill.h"

#include <algorithm>
#include <array>
#include <optional>
#include <vector>

enum class TileMode {
    Stretch,
    RepeatGeometry,  // the mesh is cut at each tile's edge
    RepeatUV,        // the texture itself repeats: fewer vertices, for a sprite that is a whole texture
};

// On which sides of its tile a vertex lies. On the line between two tiles that decides its texture coordinate.
enum VertexTileFlag : unsigned { NoSide = 0, LeftSide = 1, RightSide = 2, BottomSide = 4, TopSide = 8 };

// Maps a sprite onto any triangles. For a sliced or tiled sprite it cuts them, so that each piece lies in one cell or tile.
// An axis is 0 for x and 1 for y; the cut lines of an axis cross it.
class BevelMesh {
public:
    // The tile modes only count for a tiled image.
    void Begin(MeshBuilder& builder, const ShapeFill& fill, std::array<TileMode, 2> tileModes);

    int AddVert(Vector2 position, unsigned tileFlags = NoSide);
    Vector2 PositionOf(int vertex) const { return _vertices[vertex].Position; }
    // The vertices in their order: bottom left, bottom right, top right, top left.
    using Quad = std::array<int, 4>;
    using Triangle = std::array<int, 3>;
    void AddQuad(const Quad& quad);
    void AddTriangle(const Triangle& triangle);

private:
    enum class Mapping { Simple, Sliced, Tiled };
    struct BevelVertex {
        Vector2 Position;
        unsigned TileFlags;
    };

    void SetupSpriteSlice(const Sprite& sprite);
    void SetupSpriteTile(Vector2 tileScale);
    // The first cut line strictly between two positions.
    std::optional<float> LineBetween(int axis, float low, float high) const;
    bool IsOnLine(int axis, float position) const { return std::ranges::binary_search(_cutLines[axis], position); }
    float SnapToLine(int axis, float position) const;
    float MapSliced(int axis, float position) const;
    float MapTiled(int axis, float position, unsigned tileFlags) const;
    bool RepeatsGeometry(int axis) const { return _tileModes[axis] == TileMode::RepeatGeometry; }
    Vector2 CutPoint(int axis, float line, int from, int to) const;
    unsigned SharedFlags(int a, int b) const { return _vertices[a].TileFlags & _vertices[b].TileFlags; }

    void CutQuad(int axis, float line, const Quad& quad);
    void CutTriangle(int axis, float line, Triangle triangle);
    void MaybeDuplicateBorderVerts(int axis, Triangle& triangle);

    MeshBuilder* _builder = nullptr;  // during one rebuild
    Color32 _color;
    Mapping _mapping = Mapping::Simple;
    Rect _drawRect, _innerRect, _outerUv, _innerUv;
    std::array<TileMode, 2> _tileModes{};
    Vector2 _tileScale{1, 1};  // tiles to a canvas unit

    // Kept from one rebuild to the next, so that none allocates.
    std::vector<BevelVertex> _vertices;
    std::array<std::vector<float>, 2> _cutLines;  // ascending
};
