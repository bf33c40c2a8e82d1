#include "Display/Scenery/UsualSight.h"

#include "Display/Mesh.h"
#include "Display/View.h"

#include <algorithm>
#include <cmath>

#include <glm/matrix.hpp>

namespace {

// Downwards to the north, with room for the fields of view of both the town's and the rooms' cameras.
const glm::mat3 Turn(Placed(Vector3(0), Euler({33, 0, 0}), Vector3(1)));
constexpr Vector2 Spread(0.26f, 0.42f);

}  // namespace

bool UsualSight::Covers(const View& view) {
    const Vector2 size = view.Pixels();
    return std::ranges::all_of(std::array{Vector2(0), Vector2(size.x, 0), Vector2(0, size.y), size}, [&](const Vector2& corner) {
        const Vector3 direction = view.ScreenToRay(corner).Direction * Turn;  // by the inverse, which is the transpose
        return std::abs(direction.x) <= Spread.x * direction.z && std::abs(direction.y) <= Spread.y * direction.z;
    });
}

UsualSight::UsualSight(const Matrix4& place) {
    const glm::mat3 toMesh = glm::inverse(glm::mat3(place));
    for (std::size_t i = 0; i < _toEye.size(); ++i)
        _toEye[i] = toMesh * (Turn * -Vector3(i % 2 ? Spread.x : -Spread.x, i / 2 ? Spread.y : -Spread.y, 1));
}

bool UsualSight::Shows(const Mesh& mesh, const std::uint32_t* triangle) const {
    const auto &a = mesh.Positions[triangle[0]], &b = mesh.Positions[triangle[1]], &c = mesh.Positions[triangle[2]];
    const Vector3 normal = Cross(b - a, c - a);
    return std::ranges::any_of(_toEye, [&](const Vector3& toEye) { return Dot(normal, toEye) > 0; });
}
