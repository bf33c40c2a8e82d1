// Where graphics of a canvas write their triangles. One builder serves all of them: clear it before use.
#pragma once
#include "Maths/Vector.h"

#include <array>
#include <cstdint>
#include <span>
#include <vector>

class Mesh;

struct CanvasVertex {
    Vector3 Position{0};
    Vector3 Normal{0, 0, -1};
    Vector4 Tangent{1, 0, 0, -1};
    Color32 Color{255, 255, 255, 255};
    std::array<Vector4, 4> Uvs{};
};

class MeshBuilder {
public:
    void Clear();
    int VertexCount() const { return int(_vertices.size()); }
    const std::vector<CanvasVertex>& Vertices() const { return _vertices; }
    const std::vector<std::uint32_t>& Indices() const { return _indices; }

    void AddVertex(const CanvasVertex& vertex) { _vertices.push_back(vertex); }
    void AddVertex(Vector2 position, Color32 color, Vector2 uv);
    void AddTriangle(int a, int b, int c) {
        _indices.insert(_indices.end(), {std::uint32_t(a), std::uint32_t(b), std::uint32_t(c)});
    }
    // The triangles (first, second, third) and (third, fourth, first).
    void AddQuad(std::span<const CanvasVertex, 4> corners);
    void AddQuad(const Rect& place, const Rect& uv, Color32 color);

    const CanvasVertex& GetVertex(int index) const { return _vertices.at(std::size_t(index)); }
    void SetVertex(int index, const CanvasVertex& vertex) { _vertices.at(std::size_t(index)) = vertex; }

    // Three vertices a triangle, shared ones once for each use.
    void ExportTriangles(std::vector<CanvasVertex>& vertices) const;
    void ImportTriangles(std::span<const CanvasVertex> vertices);
    void Import(std::span<const CanvasVertex> vertices, std::span<const std::uint32_t> indices);

    void WriteTo(Mesh& mesh) const;

private:
    std::vector<CanvasVertex> _vertices;
    std::vector<std::uint32_t> _indices;
};
