#pragma once
#include "Display/Renderer.h"

// Shows a mesh. Several renderers may share one.
class MeshRenderer final : public Renderer {
public:
    const std::shared_ptr<Mesh>& GetMesh() const { return _mesh.Share(); }
    void SetMesh(std::shared_ptr<Mesh> mesh) { _mesh = std::move(mesh); }

    Bounds LocalBounds() const override { return _mesh ? _mesh->GetBounds() : Bounds(); }
    void Show(DrawList& list, const View& view) override;

private:
    Asset<Mesh> _mesh;

public:
    using Serialised = Extends<MeshRenderer, Renderer, &MeshRenderer::_mesh>;
};
