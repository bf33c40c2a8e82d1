#pragma once
#include "Display/ChangeLog.h"
#include "Display/GraphicsResource.h"
#include "Maths/Bounds.h"

#include <array>
#include <cstdint>
#include <string>
#include <utility>
#include <vector>

class Assets;

// Triangles with a value in each filled list for every vertex; an empty list stands for white, or for zeros.
// The front of a triangle (a, b, c) is where Cross(b - a, c - a) points. Change the lists freely, then call Changed().
class Mesh : public GraphicsResource {
public:
    // The triangles of one material slot.
    struct Part {
        std::uint32_t FirstIndex = 0, IndexCount = 0;
    };

    struct VertexRange {
        std::size_t First = 0, Count = 0;
        void Enclose(const VertexRange& other);
    };

    std::string Name;
    std::vector<Vector3> Positions;
    std::vector<Vector3> Normals;
    std::vector<Color32> Colors;
    std::array<std::vector<Vector4>, 4> Uvs;
    std::vector<std::uint32_t> Indices;
    std::vector<Part> Parts;  // empty: all triangles are one part

    // From a list of simple solids; see MeshShape.
    static std::shared_ptr<Mesh> Load(Assets& assets, const std::string& path);

    // In place of Changed(), when only some vertices were written over.
    void VerticesChanged(const VertexRange& range);
    auto TakeChangesSince(long revision) const { return _changes.Take(revision, Revision()); }

    void Clear();
    void AddTriangle(std::uint32_t a, std::uint32_t b, std::uint32_t c) { Indices.insert(Indices.end(), {a, b, c}); }
    int PartCount() const { return Parts.empty() ? 1 : int(Parts.size()); }
    Part GetPart(int index) const { return Parts.empty() ? Part{0, std::uint32_t(Indices.size())} : Parts[std::size_t(index)]; }

    // The box around all positions, measured again only after a change.
    const Bounds& GetBounds() const;
    // One smooth normal for each vertex, from the triangles that share it.
    void RecalculateNormals();

    // One unit wide and high around the origin, facing back towards the viewer, with texture coordinates from 0 to 1.
    static Mesh Quad();
    static Mesh Box(const Vector3& size = Vector3(1));

private:
    mutable ChangeLog<VertexRange> _changes;
    mutable Bounds _bounds;
    mutable std::pair<const Stamp*, long> _measured;  // the mesh and revision that the bounds were measured for
};
