// Sums that most shapes need.
#pragma once
#include "Canvas/MeshBuilder.h"
#include "Maths/Numbers.h"
#include "Maths/Vector.h"

#include <array>
#include <numbers>
#include <span>

inline constexpr float HalfPi = std::numbers::pi_v<float> / 2, FullTurn = std::numbers::pi_v<float> * 2;

constexpr float ToRadians(float degrees) { return degrees * (std::numbers::pi_v<float> / 180); }
// Where a value lies between two others, from 0 to 1; 0 if they are the same.
constexpr float InverseLerp(float from, float to, float value) { return from == to ? 0 : Clamp01((value - from) / (to - from)); }

inline Vector2 OnUnitCircle(float radians) { return {std::cos(radians), std::sin(radians)}; }
inline Vector2 Rotated(Vector2 vector, float degrees) {
    const Vector2 turn = OnUnitCircle(ToRadians(degrees));
    return {vector.x * turn.x - vector.y * turn.y, vector.x * turn.y + vector.y * turn.x};
}
inline Vector2 LeftOf(Vector2 direction) { return {-direction.y, direction.x}; }
inline Vector2 RightOf(Vector2 direction) { return {direction.y, -direction.x}; }

// From a point of a rectangle to its fractions of the width and height, and back.
inline Vector2 FractionIn(const Rect& rect, Vector2 point) {
    return {InverseLerp(rect.X, rect.Max().x, point.x), InverseLerp(rect.Y, rect.Max().y, point.y)};
}
inline Vector2 PointIn(const Rect& rect, Vector2 fraction) { return rect.Min() + rect.Size() * fraction; }

// The corners are numbered clockwise from the bottom left. An offset that points inwards at corner 0 does so at any corner once
// it is multiplied by that one's mirror. All three throw std::out_of_range for another number.
int CheckedCorner(int corner);
Vector2 GetCornerMirror(int corner);
Vector2 CornerOf(const Rect& rect, int corner);
// Mirroring once turns a list of offsets round.
constexpr bool IsCornerIndexReversed(int corner) { return corner % 2 == 1; }
struct CornerPolarity {
    Vector2 Mirror;
    bool IsReversed;
};
inline CornerPolarity GetCornerPolarity(int corner) { return {GetCornerMirror(corner), IsCornerIndexReversed(corner)}; }

// Joins the latest column of a grid, whose vertices run upwards, to the one before it, if there is one.
void JoinColumns(MeshBuilder& builder, int height);

CanvasVertex MakeVertUV(Vector2 position, Color32 color, Vector2 uv);
Rect BoundsOf(std::span<const CanvasVertex> vertices);
// Changes each vertex of the builder in place, given the bounds of all.
void RewriteVertices(MeshBuilder& builder, const auto& rewrite) {
    const Rect bounds = BoundsOf(builder.Vertices());
    for (int index = 0; index < builder.VertexCount(); ++index) {
        CanvasVertex vertex = builder.GetVertex(index);
        rewrite(vertex, bounds);
        builder.SetVertex(index, vertex);
    }
}

// The strip that stands on a part of a line, on its left as seen from the line's start, or on its right.
std::array<Vector2, 4> Extrude(Vector2 start, Vector2 end, float distance, bool toTheRight);
