#pragma once
#include "Display/Mesh.h"

#include <cstdint>
#include <optional>
#include <span>
#include <vector>

class InstanceBuffer;
class Material;
class PropertySet;
class Texture;

// Hides what lies outside a rectangle with round corners. The rectangle is measured in a space of its own.
struct Clip {
    Rect Area;
    float Radius = 0;
    Matrix4 FromWorld{1};  // from where the items are placed to where the rectangle is measured
    bool operator==(const Clip&) const = default;
};

// One thing to be drawn this frame. Everything that it points to stays until the frame is drawn.
struct DrawItem {
    const ::Mesh* Mesh = nullptr;
    const ::Material* Material = nullptr;
    int Part = 0;                         // which triangles of the mesh
    std::optional<::Mesh::Part> Range{};  // if set, drawn instead of the part
    Matrix4 Place{1};                     // from the mesh to the world, or to the screen's pixels
    const ::Texture* Texture = nullptr;   // if set, replaces the material's "_MainTexture"
    const ::Clip* Clip = nullptr;
    const PropertySet* Overrides = nullptr;      // of the renderer
    const PropertySet* SlotOverrides = nullptr;  // of this material slot; these win
    int Order = 0;                         // higher comes later; within one order the far before the near, then as handed in
    std::optional<Vector3> SortPoint{};    // where its distance is measured, if not at the middle of the mesh
    bool Merges = false;                   // may be drawn together with its neighbours, with its vertices moved to the world
    bool IsInView = false;                 // skips frustum culling
    std::span<const Matrix4> Instances{};  // draws the mesh once for each, placed in the world
    const InstanceBuffer* InstancesIn = nullptr;  // the buffer that holds them; without one each draw uploads them

    ::Mesh::Part Indices() const { return Range ? *Range : Mesh->GetPart(Part); }
};

// What one view shows this frame.
class DrawList {
public:
    // Reserved from the start, so that a view that fills up allocates nothing.
    static constexpr std::size_t UsualMost = 512;
    DrawList() { _items.reserve(UsualMost); }

    void Add(const DrawItem& item) { _items.push_back(item); }
    void Clear() { _items.clear(); }
    std::span<const DrawItem> Items() const { return _items; }
    std::int64_t Triangles() const;
    // An item has an animated shader, so the picture changes in every frame.
    bool IsAnimated() const;

private:
    std::vector<DrawItem> _items;
};
