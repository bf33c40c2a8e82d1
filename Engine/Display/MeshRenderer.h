#pragma once
#include "Display/Renderer.h"

class SceneryPiece;
struct SimplerMesh;

// Shows a mesh. Several renderers may share one. Below a Scenery it is drawn together with the others there.
class MeshRenderer final : public Renderer {
public:
    const std::shared_ptr<Mesh>& GetMesh() const { return _mesh.Share(); }
    void SetMesh(std::shared_ptr<Mesh> mesh);
    // Drawn in place of the mesh where nobody can see the difference, until another mesh is set.
    void SetSimplerForms(std::shared_ptr<const std::vector<SimplerMesh>> forms) { _simplerForms = std::move(forms); }

    Bounds LocalBounds() const override { return _mesh ? _mesh->GetBounds() : Bounds(); }
    void Show(DrawList& list, const View& view) override;
    void Preload(GraphicsDevice& device) override;

protected:
    void OnEnabled() override;
    void OnDisabled() override;
    void OnDestroyed() override { LeaveScenery(); }
    void OnParentChanged() override;
    void OnLookChanged() override;

private:
    const Mesh& FormFor(const View& view, const Bounds& box) const;
    template <class Visit>
    void EachItem(const Mesh& form, Visit&& visit) const;
    void LeaveScenery();

    Asset<Mesh> _mesh;
    std::shared_ptr<const std::vector<SimplerMesh>> _simplerForms;
    std::shared_ptr<SceneryPiece> _piece;

public:
    using Serialised = Extends<MeshRenderer, Renderer, &MeshRenderer::_mesh>;
};
