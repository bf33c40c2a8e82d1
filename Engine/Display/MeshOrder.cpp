/*
 * Reorders a mesh's data without changing what it shows. SortVertices follows the order in which
 * the indices use the vertices, so call it after SortTriangles.
 */
#include "Display/MeshOrder.h"

#include <meshoptimizer.h>

void SortTriangles(Mesh& mesh, int part) {
    const auto [first, count] = mesh.GetPart(part);
    // The sort reads this copy while writing over the part's own indices.
    const std::vector<std::uint32_t> before(mesh.Indices.begin() + first, mesh.Indices.begin() + first + count);
    if (before.empty()) return;
    meshopt_spatialSortTriangles(mesh.Indices.data() + first, before.data(), count, &mesh.Positions[0].x, mesh.Positions.size(),
                                 sizeof(Vector3));
    mesh.Changed();
}

void SortVertices(Mesh& mesh) {
    std::vector<std::uint32_t> order(mesh.Positions.size());
    // Counts only the vertices that triangles use; the others are dropped below.
    const auto count = meshopt_optimizeVertexFetchRemap(order.data(), mesh.Indices.data(), mesh.Indices.size(), order.size());
    meshopt_remapIndexBuffer(mesh.Indices.data(), mesh.Indices.data(), mesh.Indices.size(), order.data());
    const auto sort = [&](auto& list) {
        // An unfilled list has to stay empty, as that stands for default values.
        if (list.empty()) return;
        meshopt_remapVertexBuffer(list.data(), list.data(), list.size(), sizeof list[0], order.data());
        list.resize(count);
        list.shrink_to_fit();
    };
    sort(mesh.Positions);
    sort(mesh.Normals);
    sort(mesh.Colors);
    for (auto& uvs : mesh.Uvs) sort(uvs);
    mesh.Changed();
}
