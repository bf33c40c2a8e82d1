/*
 * Turns the description of a simple solid into vertices and indices at the end of a mesh. The
 * helpers only collect loose triangles, wound so that their cross products point outwards. AddTo
 * then turns and scales them, drops the empty ones, works out smooth or sharp normals, and joins
 * corners that agree in place and normal. Copies are made last, from the finished vertices.
 */
#include "Display/MeshShape.h"

#include "Display/Mesh.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <map>
#include <numbers>

#include <glm/trigonometric.hpp>

namespace {

struct Triangle {
    std::array<Vector3, 3> Corners;
    // The length is twice the area, so a sum of normals is weighted by area.
    Vector3 Normal() const { return Cross(Corners[1] - Corners[0], Corners[2] - Corners[0]); }  // longer for larger ones
};
using Triangles = std::vector<Triangle>;

// Takes the corners in order around the quad and splits it from a to c. Where two neighbouring
// corners coincide, one half is empty, and AddTo drops it.
void AddQuad(Triangles& triangles, const Vector3& a, const Vector3& b, const Vector3& c, const Vector3& d) {
    triangles.push_back({{a, b, c}});
    triangles.push_back({{c, d, a}});
}

// Where a box's face is cut: finely within the rounded edges.
std::vector<float> Cuts(float half, float round) {
    if (round <= 0) return {-half, half};
    constexpr int steps = 2;
    std::vector<float> cuts;
    // The tangent makes the steps equal in angle once the points are pushed onto the rounding. For
    // a half of 1 and a round of 0.1 the cuts are -1, -0.941 and -0.9, then the same mirrored.
    for (int i = steps; i >= 0; --i)
        cuts.push_back(-(half - round) - round * std::tan(float(i) / steps * std::numbers::pi_v<float> / 4));
    for (int i = steps; i >= 0; --i) cuts.push_back(-cuts[std::size_t(i)]);
    return cuts;
}

void AddBox(Triangles& triangles, const Vector3& size, float round) {
    const auto half = size * 0.5f;
    // A larger radius would turn the core inside out.
    round = std::min({round, half.x, half.y, half.z});
    const auto core = half - round;
    const auto rounded = [&](const Vector3& point) {
        // The nearest point of the inner core; the surface lies at the radius from it. Without
        // rounding that distance is zero and has no direction, so the point is kept as it is.
        const auto within = glm::clamp(point, -core, core);
        return round > 0 ? within + Normalized(point - within) * round : point;
    };
    for (int axis = 0; axis < 3; ++axis) {
        const int right = (axis + 1) % 3, up = (axis + 2) % 3;
        const auto across = Cuts(half[right], round), along = Cuts(half[up], round);
        for (const float side : {-1.0f, 1.0f}) {
            const auto point = [&](std::size_t i, std::size_t j) {
                Vector3 place(0);
                place[axis] = side * half[axis];
                // Mirrored on the negative side, or the triangles there would face inwards.
                place[right] = across[i] * side;
                place[up] = along[j];
                return rounded(place);
            };
            for (std::size_t i = 0; i + 1 < across.size(); ++i)
                for (std::size_t j = 0; j + 1 < along.size(); ++j)
                    AddQuad(triangles, point(i, j), point(i + 1, j), point(i + 1, j + 1), point(i, j + 1));
        }
    }
}

// Open ends are closed.
void AddLathe(Triangles& triangles, std::vector<Vector2> profile, int sides) {
    // A point on the axis makes the end a flat disc. The quads that touch the axis are half empty.
    if (profile.front().x > 0) profile.insert(profile.begin(), {0, profile.front().y});
    if (profile.back().x > 0) profile.emplace_back(0, profile.back().y);
    const auto point = [&](const Vector2& place, int side) {
        // The remainder brings the last side back to exactly the first angle, so the seam closes
        // without a gap.
        const float angle = float(side % sides) / float(sides) * 2 * std::numbers::pi_v<float>;
        return Vector3(place.x * std::cos(angle), place.y, place.x * std::sin(angle));
    };
    for (std::size_t i = 0; i + 1 < profile.size(); ++i)
        for (int side = 0; side < sides; ++side)
            AddQuad(triangles, point(profile[i], side), point(profile[i + 1], side), point(profile[i + 1], side + 1),
                    point(profile[i], side + 1));
}

void AddBall(Triangles& triangles, const Vector3& size, int sides) {
    std::vector<Vector2> profile;
    const int rows = std::max(2, sides / 2);
    for (int row = 0; row <= rows; ++row) {
        const float angle = float(row) / float(rows) * std::numbers::pi_v<float>;
        // The poles are set to exactly 0, as the sine of a rounded pi isn't. The profile has a
        // radius of a half, so that the size given is the full width.
        profile.emplace_back(row == 0 || row == rows ? 0 : std::sin(angle) / 2, -std::cos(angle) / 2);
    }
    // Only the triangles added from here on are stretched, not those already in the list.
    const auto first = triangles.size();
    AddLathe(triangles, profile, sides);
    for (auto i = first; i < triangles.size(); ++i)
        for (auto& corner : triangles[i].Corners) corner *= size;
}

// Twice the signed area of the triangle: negative where the path turns clockwise, zero on a
// straight line.
float Turn(const Vector2& a, const Vector2& b, const Vector2& c) { return (b.x - a.x) * (c.y - a.y) - (b.y - a.y) * (c.x - a.x); }

// Cuts one corner after the other off a shape in clockwise order.
std::vector<std::array<Vector2, 3>> Cut(std::vector<Vector2> outline) {
    std::vector<std::array<Vector2, 3>> pieces;
    while (outline.size() > 2) {
        const auto count = outline.size();
        // If no corner qualifies, the first one is cut off. Every round thus removes a point and
        // the loop ends: six points give four triangles.
        std::size_t best = 0;
        for (std::size_t i = 0; i < count; ++i) {
            const auto &a = outline[(i + count - 1) % count], &b = outline[i], &c = outline[(i + 1) % count];
            if (Turn(a, b, c) >= 0) continue;
            // A corner can't go while another point lies in its triangle or on its edge. Points
            // are compared by value, so a repeat of one of the three doesn't count.
            const bool holdsNone = std::ranges::none_of(outline, [&](const Vector2& point) {
                return point != a && point != b && point != c && Turn(a, b, point) <= 0 && Turn(b, c, point) <= 0 &&
                       Turn(c, a, point) <= 0;
            });
            if (!holdsNone) continue;
            best = i;
            break;
        }
        pieces.push_back({outline[(best + count - 1) % count], outline[best], outline[(best + 1) % count]});
        outline.erase(outline.begin() + std::ptrdiff_t(best));
    }
    return pieces;
}

void AddExtrusion(Triangles& triangles, const std::vector<Vector2>& outline, float depth) {
    const float front = -depth / 2, back = depth / 2;
    for (const auto& [a, b, c] : Cut(outline)) {
        // Clockwise faces towards negative z, so the back takes the same corners in reverse.
        triangles.push_back({{Vector3(a, front), Vector3(b, front), Vector3(c, front)}});
        triangles.push_back({{Vector3(c, back), Vector3(b, back), Vector3(a, back)}});
    }
    for (std::size_t i = 0; i < outline.size(); ++i) {
        const auto &a = outline[i], &b = outline[(i + 1) % outline.size()];
        AddQuad(triangles, Vector3(a, front), Vector3(a, back), Vector3(b, back), Vector3(b, front));
    }
}

using Corner = std::array<int, 3>;
// Makes a key out of a place or a normal, in steps of 0.0001, so that small differences in
// calculation seldom part what belongs together.
Corner Rounded(const Vector3& place) {
    return {int(std::lround(place.x * 1e4f)), int(std::lround(place.y * 1e4f)), int(std::lround(place.z * 1e4f))};
}

}  // namespace

void MeshShape::AddTo(::Mesh& mesh) const {
    Triangles triangles;
    if (Box) AddBox(triangles, *Box, Round);
    if (Ball) AddBall(triangles, *Ball, Sides);
    if (Lathe.size() > 1) AddLathe(triangles, Lathe, Sides);
    if (Outline.size() > 2) AddExtrusion(triangles, Outline, Depth);

    // The position is left out here and added to the finished vertices, since the copies need the
    // shape without it.
    const auto turned = Placed(Vector3(0), Euler(Turn), Scale);
    for (auto& triangle : triangles)
        for (auto& corner : triangle.Corners) corner = Vector3(turned * Vector4(corner, 1));
    // Without an area a triangle has no direction, and its normal couldn't be normalized below.
    std::erase_if(triangles, [](const Triangle& triangle) { return Length(triangle.Normal()) < 1e-9f; });

    std::map<Corner, std::vector<Vector3>> normals;  // of all triangles that meet there
    for (const auto& triangle : triangles)
        for (const auto& corner : triangle.Corners) normals[Rounded(corner)].push_back(triangle.Normal());

    const auto first = mesh.Positions.size(), firstIndex = mesh.Indices.size();
    // The default of 50 degrees gives 0.64. Faces of a plain box meet at a cosine of 0 and stay
    // sharp; neighbouring sides of a 24-sided cylinder are 15 degrees apart, at 0.97, and are
    // smoothed.
    const float smooth = std::cos(glm::radians(SmoothBelow));
    std::map<std::pair<Corner, Corner>, std::uint32_t> known;
    for (const auto& triangle : triangles) {
        // Normals of small triangles are tiny; the factor lengthens them before they are
        // normalized and leaves the direction alone.
        const auto own = Normalized(triangle.Normal() * 1e4f);
        for (const auto& corner : triangle.Corners) {
            Vector3 normal(0);
            for (const auto& other : normals[Rounded(corner)])
                if (Dot(Normalized(other * 1e4f), own) >= smooth) normal += other;
            normal = Normalized(normal * 1e4f);
            // A sharp edge needs one vertex for each normal, so a plain box gets 24 vertices for
            // its 8 corners. The number is an index into the whole mesh, including what was there
            // before.
            const auto [vertex, isNew] =
                known.try_emplace({Rounded(corner), Rounded(normal)}, std::uint32_t(mesh.Positions.size()));
            if (isNew) {
                mesh.Positions.push_back(corner + At);
                mesh.Normals.push_back(normal);
                mesh.Colors.push_back(ToColor32(Color));
            }
            mesh.Indices.push_back(vertex->second);
        }
    }

    // Counted before the copies make the lists grow.
    const auto vertices = mesh.Positions.size() - first, indices = mesh.Indices.size() - firstIndex;
    for (const auto& place : Copies) {
        // With 10 vertices there before and 24 in the shape, the first copy's indices move by 24
        // and the second's by 48.
        const auto moved = std::uint32_t(mesh.Positions.size() - first);
        for (std::size_t i = 0; i < vertices; ++i) {
            mesh.Positions.push_back(mesh.Positions[first + i] - At + place);
            mesh.Normals.push_back(mesh.Normals[first + i]);
            mesh.Colors.push_back(mesh.Colors[first + i]);
        }
        for (std::size_t i = 0; i < indices; ++i) mesh.Indices.push_back(mesh.Indices[firstIndex + i] + moved);
    }
}
