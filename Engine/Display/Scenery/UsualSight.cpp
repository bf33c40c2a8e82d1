/*
 * Tells which triangles can be seen from the usual directions, which form a pyramid around a fixed
 * downward turn. Covers tests a view's four corner rays against that pyramid, while ToEye and
 * Shows test triangles against its four edges in the mesh's own space.
 */
#include "Display/Scenery/UsualSight.h"

#include "Display/Mesh.h"
#include "Display/View.h"

#include <algorithm>
#include <cmath>

#include <glm/matrix.hpp>

UsualSight::UsualSight(float pitch, Vector2 spread)
    : _turn(Placed(Vector3(0), Euler({pitch, 0, 0}), Vector3(1))), _spread(spread) {}

UsualSight UsualSight::Of(const View& view) {
    // Both look downwards to the north. The town is seen from afar, and a room from nearby.
    static const UsualSight town(40, {0.13f, 0.25f}), any(33, {0.26f, 0.42f});
    return town.Covers(view) ? town : any;
}

bool UsualSight::Covers(const View& view) const {
    const Vector2 size = view.Pixels();
    return std::ranges::all_of(std::array{Vector2(0), Vector2(size.x, 0), Vector2(0, size.y), size}, [&](const Vector2& corner) {
        const Vector3 direction = view.ScreenToRay(corner).Direction * _turn;  // by the inverse, which is the transpose
        // The limits grow with the distance ahead, so a ray that points backwards has a negative
        // limit and fails.
        return std::abs(direction.x) <= _spread.x * direction.z && std::abs(direction.y) <= _spread.y * direction.z;
    });
}

UsualSight::Directions UsualSight::ToEye(const Matrix4& place) const {
    const glm::mat3 toMesh = glm::inverse(glm::mat3(place));
    const auto corner = [&](float x, float y) { return toMesh * (_turn * -Vector3(x * _spread.x, y * _spread.y, 1)); };
    return {corner(-1, -1), corner(1, -1), corner(-1, 1), corner(1, 1)};
}

bool UsualSight::Shows(const Directions& toEye, const Mesh& mesh, const std::uint32_t* triangle) {
    const auto &a = mesh.Positions[triangle[0]], &b = mesh.Positions[triangle[1]], &c = mesh.Positions[triangle[2]];
    const Vector3 normal = Cross(b - a, c - a);
    // The dot product is linear, so a triangle that faces none of the four edges faces no
    // direction between them either. One without an area has a zero normal and is never shown.
    return std::ranges::any_of(toEye, [&](const Vector3& direction) { return Dot(normal, direction) > 0; });
}
