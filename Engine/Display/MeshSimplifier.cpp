#include "Display/MeshSimplifier.h"

#include "Display/MeshOrder.h"

#include <algorithm>

#include <meshoptimizer.h>

namespace {

constexpr float Errors[] = {0.0055f, 0.011f, 0.022f};  // in metres
// A form has to leave out at least this part of the triangles of the one before.
constexpr float LeastGain = 0.2f;
// The difference in paint that counts as much as a form's error does.
constexpr float UnseenPaint = 0.3f;

// The simplifier looks at nothing but positions. So the surface is raised where its paint is bright or doesn't glow, by the same
// for all vertices in one place: then shade that is painted on a smooth surface is a shape to it, and stays.
class Relief {
public:
    explicit Relief(const Mesh& mesh) : _mesh(mesh), _placeOf(mesh.Positions.size()) {
        const auto count = mesh.Positions.size();
        _places.resize(
            meshopt_generateVertexRemap(_placeOf.data(), nullptr, count, mesh.Positions.data(), count, sizeof(Vector3)));
        for (std::size_t i = 0; i < count; ++i) {
            Place& place = _places[_placeOf[i]];
            place.Normal += mesh.Normals[i];
            place.Height += i < mesh.Colors.size() ? HeightOf(mesh.Colors[i]) : 0;
            ++place.Vertices;
        }
    }

    std::vector<Vector3> Raise(float error) const {
        std::vector<Vector3> raised = _mesh.Positions;
        for (std::size_t i = 0; i < raised.size(); ++i) {
            const Place& place = _places[_placeOf[i]];
            raised[i] += Normalized(place.Normal) * (place.Height / float(place.Vertices) * error / UnseenPaint);
        }
        return raised;
    }

private:
    struct Place {
        Vector3 Normal{0};
        float Height = 0;
        int Vertices = 0;
    };

    static float HeightOf(const Color32& color) {
        return (0.25f * float(color.R) + 0.5f * float(color.G) + 0.25f * float(color.B) + 0.5f * float(color.A)) / 255;
    }

    const Mesh& _mesh;
    std::vector<std::uint32_t> _placeOf;  // for each vertex
    std::vector<Place> _places;
};

// Where parts meet, their common edge stays.
std::vector<std::uint32_t> Simplify(const Mesh& mesh, Mesh::Part part, const std::vector<Vector3>& raised, float error) {
    std::vector<std::uint32_t> indices(part.IndexCount);
    if (indices.empty()) return indices;
    const float* positions = &raised[0].x;
    const float scale = meshopt_simplifyScale(positions, raised.size(), sizeof(Vector3));
    const unsigned options = mesh.PartCount() > 1 ? meshopt_SimplifyLockBorder : 0;
    indices.resize(meshopt_simplify(indices.data(), mesh.Indices.data() + part.FirstIndex, part.IndexCount, positions,
                                    raised.size(), sizeof(Vector3), 0, error / scale, options, nullptr));
    meshopt_optimizeVertexCache(indices.data(), indices.data(), indices.size(), raised.size());
    return indices;
}

}  // namespace

std::vector<SimplerMesh> SimplerFormsOf(const Mesh& mesh) {
    std::vector<SimplerMesh> forms;
    if (mesh.Indices.empty()) return forms;
    const Relief relief(mesh);
    auto before = mesh.Indices.size();
    for (const float error : Errors) {
        SimplerMesh simpler{.Error = error, .Mesh = mesh};
        simpler.Mesh.Indices.clear();
        simpler.Mesh.Parts.clear();
        const auto raised = relief.Raise(error);
        for (int part = 0; part < mesh.PartCount(); ++part) {
            const auto indices = Simplify(mesh, mesh.GetPart(part), raised, error);
            simpler.Mesh.Parts.push_back({std::uint32_t(simpler.Mesh.Indices.size()), std::uint32_t(indices.size())});
            simpler.Mesh.Indices.insert(simpler.Mesh.Indices.end(), indices.begin(), indices.end());
        }
        if (float(simpler.Mesh.Indices.size()) > float(before) * (1 - LeastGain)) continue;
        before = simpler.Mesh.Indices.size();
        SortVertices(simpler.Mesh);
        forms.push_back(std::move(simpler));
    }
    return forms;
}
