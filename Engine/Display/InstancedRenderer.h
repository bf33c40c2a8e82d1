#pragma once
#include "Display/Renderer.h"

// Shows a mesh many times with one draw for each of its parts. The instances cast no shadows and are never culled.
class InstancedRenderer final : public Renderer {
public:
    std::vector<Matrix4> Instances;  // places in the world, wherever the object is

    void SetMesh(std::shared_ptr<Mesh> mesh) { _mesh = std::move(mesh); }

    Bounds LocalBounds() const override { return {}; }
    void Show(DrawList& list, const View& view) override;

private:
    std::shared_ptr<Mesh> _mesh;
};
