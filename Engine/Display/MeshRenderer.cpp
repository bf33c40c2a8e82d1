#include "Display/MeshRenderer.h"

#include "Display/Scenery/Scenery.h"
#include "Display/Scenery/SceneryPiece.h"
#include "Runtime/Engine.h"

void MeshRenderer::SetMesh(std::shared_ptr<Mesh> mesh) {
    _mesh = std::move(mesh);
    OnLookChanged();
}

template <class Visit>
void MeshRenderer::EachItem(Visit&& visit) const {
    for (int slot = 0; slot < _mesh->PartCount(); ++slot) {
        auto item = ItemOf(slot);
        item.Mesh = &*_mesh;
        item.IsInView = true;
        if (item.Material) visit(item);
    }
}

void MeshRenderer::Show(DrawList& list, const View& view) {
    if (_mesh && view.Shows(WorldBounds())) EachItem([&](const DrawItem& item) { list.Add(item); });
}

void MeshRenderer::Preload(GraphicsDevice& device) {
    if (_mesh) EachItem([&](const DrawItem& item) { device.Preload(item); });
}

void MeshRenderer::OnEnabled() {
    const auto* scenery = Object().FindAbove<Scenery>();
    if (!scenery || !scenery->IsEnabled()) {
        LeaveScenery();
        return Renderer::OnEnabled();
    }
    auto& display = GetEngine().Get<Display>();
    display.Remove(*this);
    if (!_piece) _piece = std::make_shared<SceneryPiece>(*this, display.GetScenery());
    _piece->Disturb();
}

void MeshRenderer::OnDisabled() {
    Renderer::OnDisabled();
    OnLookChanged();
}

void MeshRenderer::OnParentChanged() {
    if (IsActive()) OnEnabled();
}

void MeshRenderer::OnLookChanged() {
    if (_piece) _piece->Disturb();
}

void MeshRenderer::LeaveScenery() {
    if (const auto piece = std::exchange(_piece, nullptr)) piece->Dispose();
}
