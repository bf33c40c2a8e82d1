/*
 * Collects vertices and the indices that join them into triangles, then copies both into a Mesh.
 * Triangles refer to vertices by index, so a quad needs four vertices for its six indices. The
 * export and import of triangles trade this for a flat list and back, without merging equal
 * vertices again.
 */
#include "Canvas/MeshBuilder.h"

#include "Display/Mesh.h"

#include <algorithm>
#include <numeric>

void MeshBuilder::Clear() {
    _vertices.clear();
    _indices.clear();
}

// Normal, tangent and the other UV channels keep the defaults of CanvasVertex.
void MeshBuilder::AddVertex(Vector2 position, Color32 color, Vector2 uv) {
    CanvasVertex& vertex = _vertices.emplace_back();
    vertex.Position = {position, 0};
    vertex.Color = color;
    vertex.Uvs[0] = {uv, 0, 0};
}

void MeshBuilder::AddQuad(std::span<const CanvasVertex, 4> corners) {
    // Taken before the insertion, so that the indices count from this quad's first corner.
    const int first = VertexCount();
    _vertices.insert(_vertices.end(), corners.begin(), corners.end());
    AddTriangle(first, first + 1, first + 2);
    AddTriangle(first + 2, first + 3, first);
}

// Corners run lower left, upper left, upper right, lower right, with the UVs in step.
void MeshBuilder::AddQuad(const Rect& place, const Rect& uv, Color32 color) {
    const int first = VertexCount();
    AddVertex(place.Min(), color, uv.Min());
    AddVertex({place.X, place.Max().y}, color, {uv.X, uv.Max().y});
    AddVertex(place.Max(), color, uv.Max());
    AddVertex({place.Max().x, place.Y}, color, {uv.Max().x, uv.Y});
    AddTriangle(first, first + 1, first + 2);
    AddTriangle(first + 2, first + 3, first);
}

void MeshBuilder::ExportTriangles(std::vector<CanvasVertex>& vertices) const {
    vertices.clear();
    vertices.reserve(_indices.size());
    for (const std::uint32_t index : _indices) vertices.push_back(_vertices[index]);
}

void MeshBuilder::ImportTriangles(std::span<const CanvasVertex> vertices) {
    _vertices.assign(vertices.begin(), vertices.end());
    // Whole triangles only: 7 vertices give 6 indices, and the last vertex stays without a
    // triangle.
    _indices.resize(vertices.size() - vertices.size() % 3);
    std::iota(_indices.begin(), _indices.end(), 0U);
}

void MeshBuilder::Import(std::span<const CanvasVertex> vertices, std::span<const std::uint32_t> indices) {
    _vertices.assign(vertices.begin(), vertices.end());
    _indices.assign(indices.begin(), indices.end());
}

void MeshBuilder::WriteTo(Mesh& mesh) const {
    mesh.Clear();
    for (const CanvasVertex& vertex : _vertices) {
        mesh.Positions.push_back(vertex.Position);
        mesh.Colors.push_back(vertex.Color);
    }
    // Most graphics use the first channel only.
    for (std::size_t channel = 0; channel < mesh.Uvs.size(); ++channel) {
        const auto isUsed = [&](const CanvasVertex& vertex) { return vertex.Uvs[channel] != Vector4(0); };
        // A channel that is zero throughout stays empty in the mesh. Otherwise it gets one entry a
        // vertex, zeros included, to match the positions.
        if (std::ranges::none_of(_vertices, isUsed)) continue;
        for (const CanvasVertex& vertex : _vertices) mesh.Uvs[channel].push_back(vertex.Uvs[channel]);
    }
    mesh.Indices = _indices;
    mesh.Changed();
}
