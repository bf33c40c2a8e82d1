#pragma once
#include "Canvas/MeshBuilder.h"
#include "Display/Sprite.h"

#include <array>
#include <vector>

enum class TileMode {
    Stretch,
    RepeatGeometry,  // the mesh is cut at each tile's edge
    RepeatUV,        // the texture itself has to repeat
};

// On which sides of its tile a vertex lies. On the line between two tiles that decides its texture coordinate.
enum VertexTileFlag : unsigned { NoSide = 0, LeftSide = 1, RightSide = 2, BottomSide = 4, TopSide = 8 };

// Maps a sprite onto any triangles. For a sliced or tiled sprite it cuts them, so that each piece lies in one cell or tile.
// An axis is 0 for x and 1 for y; the cut lines of an axis cross it.
class BevelMesh {
public:
    // Starts a mesh that stretches the sprite over the rectangle, unless one of the two set-ups follows.
    void Begin(MeshBuilder& builder, const Rect& drawRect, const Rect& uv, Color32 color);
    void SetupSpriteSlice(const Sprite& sprite);
    // `mapsToSprite` is false if the sprite only overrides an image that has none: then whole textures repeat.
    void SetupSpriteTile(const Sprite& sprite, float multiplier, std::array<TileMode, 2> modes, bool mapsToSprite);

    int AddVert(Vector2 position, unsigned tileFlags = NoSide);
    Vector2 PositionOf(int vertex) const { return _vertices[vertex].Position; }
    void AddQuad(int bottomLeft, int bottomRight, int topRight, int topLeft) {
        AddQuad({bottomLeft, bottomRight, topRight, topLeft}, 0);
    }
    void AddTriangle(int a, int b, int c) { AddTriangle({a, b, c}, {0, 0}); }

private:
    enum class Mapping { Simple, Sliced, Tiled };
    struct BevelVertex {
        Vector2 Position;
        unsigned TileFlags;
    };
    using Quad = std::array<int, 4>;
    using Triangle = std::array<int, 3>;
    using SliceIterator = std::array<std::size_t, 2>;  // on each axis, the first line that may still cut a piece

    float SnapToLine(int axis, float position) const;
    float MapSliced(int axis, float position) const;
    float MapTiled(int axis, float position, unsigned tileFlags) const;
    bool RepeatsGeometry(int axis) const { return _tileModes[axis] == TileMode::RepeatGeometry; }
    Vector2 CutPoint(int axis, float line, int from, int to) const;
    unsigned SharedFlags(int a, int b) const { return _vertices[a].TileFlags & _vertices[b].TileFlags; }

    void AddQuad(const Quad& quad, std::size_t firstLineX);
    bool TryCutQuad(int axis, float line, const Quad& quad, std::size_t firstLineX);
    void AddTriangle(const Triangle& triangle, SliceIterator next);
    bool TryCutTriangle(int axis, float line, const Triangle& triangle, SliceIterator next);
    void MaybeDuplicateBorderVerts(int axis, Triangle& triangle);

    MeshBuilder* _builder = nullptr;  // during one rebuild
    Color32 _color;
    Mapping _mapping = Mapping::Simple;
    Rect _drawRect, _innerRect, _outerUv, _innerUv;
    std::array<TileMode, 2> _tileModes{};
    Vector2 _tileScale{1, 1};
    bool _mapsToSprite = true;

    // Kept from one rebuild to the next, so that none allocates.
    std::vector<BevelVertex> _vertices;
    std::array<std::vector<float>, 2> _cutLines;
};
