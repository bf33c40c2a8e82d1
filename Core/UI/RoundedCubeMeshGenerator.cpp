/*
 * Builds a box mesh around the origin and hands it to the object's MeshRenderer. Regenerate first
 * fits the radius to the size, then chooses between a plain box of 24 vertices and a rounded one
 * made of six grids. Both walk the same table of faces, and no vertices are shared between faces.
 * The mesh is made anew on each enabling and on each SetShape while active.
 */
#include "UI/RoundedCubeMeshGenerator.h"

#include "Display/MeshRenderer.h"
#include "Maths/Numbers.h"
#include "Scene/SceneObject.h"

namespace {

// The cross product of a face's U and V points outwards.
struct FaceDef {
    int NormalAxis;
    float NormalDir;
    int UAxis, VAxis;

    Vector3 Point(float outwards, float u, float v) const {
        Vector3 point;
        point[NormalAxis] = outwards * NormalDir;
        point[UAxis] = u;
        point[VAxis] = v;
        return point;
    }
};

// Swapping U and V between opposite faces keeps the cross product outwards: y cross z is +x, z
// cross y is -x. The winding in BuildRoundedBox rests on this.
constexpr FaceDef CubeFaces[] = {{0, 1, 1, 2}, {0, -1, 2, 1}, {1, 1, 2, 0}, {1, -1, 0, 2}, {2, 1, 0, 1}, {2, -1, 1, 0}};

void AddCubeVertex(Mesh& mesh, const Vector3& position, const Vector3& normal, Vector2 uv) {
    mesh.Positions.push_back(position);
    mesh.Normals.push_back(normal);
    mesh.Uvs[0].emplace_back(uv, 0, 0);
}

}  // namespace

void RoundedCubeMeshGenerator::SetShape(const Vector3& size, float radius, int roundSegments) {
    _size = size;
    _radius = radius;
    _roundSegments = roundSegments;
    // While inactive the values are only stored; enabling builds from them.
    if (IsActive()) Regenerate();
}

void RoundedCubeMeshGenerator::Regenerate() {
    // The fitted radius is written back, so Radius() reports it and a later build starts from it.
    // A size of 1 x 0.1 x 1 turns 0.1 into 0.05.
    _radius = std::max(std::min({_radius, _size.x / 2, _size.y / 2, _size.z / 2}), 0.0f);
    const auto mesh = std::make_shared<Mesh>();
    mesh->Name = "Rounded Cube";
    // A radius near zero would leave the rounded build without usable directions for its normals.
    _radius < 1e-4f ? BuildPlainBox(*mesh) : BuildRoundedBox(*mesh);
    mesh->Changed();
    if (auto* renderer = Object().Find<MeshRenderer>()) renderer->SetMesh(mesh);
}

void RoundedCubeMeshGenerator::BuildPlainBox(Mesh& mesh) const {
    for (const FaceDef& face : CubeFaces) {
        // The texture's V runs up the sides, and along x on the top and the bottom.
        const Vector3 normal = face.Point(1, 0, 0);
        const Vector3 across = face.NormalAxis == 2 ? Axis::Right : Axis::Forward,
                      along = face.NormalAxis == 1 ? Axis::Right : Axis::Up;
        const auto first = std::uint32_t(mesh.Positions.size());
        // Multiplying by NormalDir mirrors the corners on negative faces, so both faces of an axis
        // need the same winding.
        for (const Vector2& uv : {Vector2(0, 0), Vector2(0, 1), Vector2(1, 1), Vector2(1, 0)})
            AddCubeVertex(mesh, (normal / 2.0f + across * (uv.x - 0.5f) * face.NormalDir + along * (uv.y - 0.5f)) * _size, normal,
                          uv);
        const bool facesOut = face.NormalAxis == 0;  // in that order of corners; the others would face inwards
        // The quad's two triangles are 0 1 2 and 0 2 3 on the x faces, and 0 2 1 and 0 3 2 on the
        // others.
        mesh.AddTriangle(first, first + (facesOut ? 1 : 2), first + (facesOut ? 2 : 1));
        mesh.AddTriangle(first, first + (facesOut ? 2 : 3), first + (facesOut ? 3 : 2));
    }
}

// Each face is a grid on the plain box, whose points are pulled in to one radius from a smaller box inside.
void RoundedCubeMeshGenerator::BuildRoundedBox(Mesh& mesh) const {
    // Each side has segments + 1 lines at either end. Three segments give 8 lines, so 64 vertices
    // and 49 cells for each face.
    const int segments = std::max(_roundSegments, 1), lines = 2 * segments + 2;
    const Vector3 half = _size / 2.0f, inner = half - _radius;
    const auto sample = [&](int axis, int line) {
        return line <= segments ? Mix(-half[axis], -inner[axis], float(line) / float(segments))
                                : Mix(inner[axis], half[axis], float(line - segments - 1) / float(segments));
    };
    for (const FaceDef& face : CubeFaces)
        for (int i = 0; i < lines; ++i)
            for (int j = 0; j < lines; ++j) {
                const Vector3 point = face.Point(half[face.NormalAxis], sample(face.UAxis, i), sample(face.VAxis, j));
                // The core is the nearest point of the inner box. Two faces that meet sample the
                // same points on their common edge, and so get equal positions and normals there,
                // which leaves no crack.
                const Vector3 core = glm::clamp(point, -inner, inner), outwards = point - core;
                const bool isFlat = Dot(outwards, outwards) < 1e-5f * _radius * _radius;
                const Vector3 normal = isFlat ? face.Point(1, 0, 0) : Normalized(outwards);
                // V runs in the inner loop, so the neighbour in V is one vertex further and the
                // one in U a whole row, which is added in the next round.
                const auto here = std::uint32_t(mesh.Positions.size()), next = here + lines;
                AddCubeVertex(mesh, core + normal * _radius, normal, Vector2(i, j) / float(lines - 1));
                // The last row and column have no neighbour to form a cell with.
                if (i + 1 == lines || j + 1 == lines) continue;
                mesh.AddTriangle(here, next, next + 1);
                mesh.AddTriangle(here, next + 1, here + 1);
            }
}
