/*
 * Builds meshes from shape lists or by formula, and keeps normals and bounds in step with the
 * positions. Clear, VerticesChanged and RecalculateNormals raise the revision, which GetBounds
 * compares with the one it last measured.
 */
#include "Display/Mesh.h"

#include "Assets/RecordAsset.h"
#include "Display/MeshShape.h"

#include <algorithm>

#include <glm/common.hpp>

std::shared_ptr<Mesh> Mesh::Load(Assets& assets, const std::string& path) {
    auto shapes = *assets.Load<std::vector<MeshShape>>(path);
    // Brings the shapes of a slot together, since a part can only be one unbroken run of indices.
    std::ranges::stable_sort(shapes, {}, &MeshShape::Slot);
    auto mesh = std::make_shared<Mesh>();
    mesh->Name = path;
    for (std::size_t i = 0; i < shapes.size(); ++i) {
        const auto begin = std::uint32_t(mesh->Indices.size());
        // Skipped slots become empty parts, so that part numbers equal slot numbers. With slots 0
        // and 2, the second shape adds parts 1 and 2, and only part 2 then grows.
        if (std::size_t(shapes[i].Slot) >= mesh->Parts.size()) mesh->Parts.resize(std::size_t(shapes[i].Slot) + 1, {begin, 0});
        shapes[i].AddTo(*mesh);
        mesh->Parts.back().IndexCount += std::uint32_t(mesh->Indices.size()) - begin;
    }
    return mesh;
}

void Mesh::VertexRange::Enclose(const VertexRange& other) {
    // Taken before First moves. Ranges 2 to 4 and 8 to 9 give First 2 and Count 8, gap included.
    const auto end = std::max(First + Count, other.First + other.Count);
    First = std::min(First, other.First);
    Count = end - First;
}

void Mesh::VerticesChanged(const VertexRange& range) {
    // Comes first, so that the range is logged under the new revision.
    Changed();
    _changes.Add(Revision(), range);
}

void Mesh::Clear() {
    Positions.clear();
    Normals.clear();
    Colors.clear();
    for (auto& uvs : Uvs) uvs.clear();
    Indices.clear();
    Parts.clear();
    Changed();
}

const Bounds& Mesh::GetBounds() const {
    // A copied mesh also copies the cached bounds, but has its own stamp and so measures again.
    const std::pair<const Stamp*, long> now(Identity().get(), Revision());
    if (_measured == now) return _bounds;
    _measured = now;
    _bounds = Positions.empty() ? Bounds{} : Bounds{Positions[0], Positions[0]};
    for (const auto& position : Positions) {
        _bounds.Min = glm::min(_bounds.Min, position);
        _bounds.Max = glm::max(_bounds.Max, position);
    }
    return _bounds;
}

void Mesh::RecalculateNormals() {
    Normals.assign(Positions.size(), Vector3(0));
    for (std::size_t i = 0; i + 2 < Indices.size(); i += 3) {
        const auto a = Indices[i], b = Indices[i + 1], c = Indices[i + 2];
        // Left unnormalised: its length grows with the triangle's area, so large triangles weigh
        // more.
        const auto normal = Cross(Positions[b] - Positions[a], Positions[c] - Positions[a]);
        for (const auto corner : {a, b, c}) Normals[corner] += normal;
    }
    for (auto& normal : Normals) normal = Normalized(normal);
    Changed();
}

Mesh Mesh::Quad() {
    Mesh mesh;
    mesh.Name = "Quad";
    mesh.Positions = {{-0.5f, -0.5f, 0}, {-0.5f, 0.5f, 0}, {0.5f, 0.5f, 0}, {0.5f, -0.5f, 0}};
    mesh.Normals.assign(4, Vector3(0, 0, -1));
    mesh.Uvs[0] = {{0, 0, 0, 0}, {0, 1, 0, 0}, {1, 1, 0, 0}, {1, 0, 0, 0}};
    mesh.Indices = {0, 1, 2, 2, 3, 0};
    return mesh;
}

Mesh Mesh::Box(const Vector3& size) {
    Mesh mesh;
    mesh.Name = "Box";
    for (const auto& forward :
         {Vector3(0, 0, 1), Vector3(0, 0, -1), Vector3(1, 0, 0), Vector3(-1, 0, 0), Vector3(0, 1, 0), Vector3(0, -1, 0)}) {
        // Must not be parallel to forward, or the cross product would be zero.
        const Vector3 up = forward.y == 0 ? Vector3(0, 1, 0) : Vector3(0, 0, 1);
        const Vector3 right = Cross(up, forward);
        // Each face gets four vertices of its own, as corners shared between faces could not hold
        // separate flat normals.
        const auto first = std::uint32_t(mesh.Positions.size());
        for (const auto& [x, y] : {std::pair(-1, -1), std::pair(-1, 1), std::pair(1, 1), std::pair(1, -1)}) {
            mesh.Positions.push_back((right * float(x) + up * float(y) - forward) * 0.5f * size);
            mesh.Normals.push_back(-forward);
            mesh.Uvs[0].push_back({(x + 1) / 2, (y + 1) / 2, 0, 0});
        }
        mesh.AddTriangle(first, first + 1, first + 2);
        mesh.AddTriangle(first + 2, first + 3, first);
    }
    return mesh;
}
