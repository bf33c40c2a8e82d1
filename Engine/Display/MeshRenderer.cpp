/*
 * Draws a mesh by itself, or leaves it to a piece of the Scenery above it. By itself, a view gets
 * the coarsest form whose error stays unseen, with one draw item for each slot that has a
 * material. Under an enabled Scenery the renderer is taken out of the display and holds a piece
 * instead, which is told by Disturb when the look changes.
 */
#include "Display/MeshRenderer.h"

#include "Display/MeshSimplifier.h"
#include "Display/Scenery/Scenery.h"
#include "Display/Scenery/SceneryPiece.h"
#include "Runtime/Engine.h"

#include <algorithm>
#include <cmath>

#include <glm/matrix.hpp>

namespace {

constexpr float UnseenError = 0.8f;  // in pixels

// At the point of the box that is nearest to the camera; infinite if that isn't in front of it.
float PixelsPerMetre(const View& view, const Bounds& box) {
    // The last row gives a point's clip w, which serves as its depth. glm stores columns, hence
    // the transpose.
    const Matrix4 rows = glm::transpose(view.WorldToClip());
    const Vector3 towards(rows[3]);
    const Vector3 nearest(towards.x > 0 ? box.Min.x : box.Max.x, towards.y > 0 ? box.Min.y : box.Max.y,
                          towards.z > 0 ? box.Min.z : box.Max.z);
    const float depth = Dot(towards, nearest) + rows[3].w;
    // With 1080 pixels, a row length of 1 and a depth of 10, a metre takes 54 pixels. At scale 1
    // an error of 0.011 is then 0.59 pixels and passes, while 0.022 is 1.19 and doesn't.
    return depth > 0 ? Length(Vector3(rows[1])) * view.Pixels().y / 2 / depth : INFINITY;
}

}  // namespace

void MeshRenderer::SetMesh(std::shared_ptr<Mesh> mesh) {
    _mesh = std::move(mesh);
    // These were made from the old mesh, so new ones have to be set after this call.
    _simplerForms.reset();
    OnLookChanged();
}

const Mesh& MeshRenderer::FormFor(const View& view, const Bounds& box) const {
    if (!_simplerForms) return *_mesh;
    const Matrix4& place = GetTransform().ToWorld();
    const float scale = std::max({Length(Vector3(place[0])), Length(Vector3(place[1])), Length(Vector3(place[2]))});
    const float mostPixels = scale * PixelsPerMetre(view, box);
    // Searched from the coarse end. An infinite size lets no form pass, which leaves the full
    // mesh.
    const auto coarsest = std::find_if(_simplerForms->rbegin(), _simplerForms->rend(),
                                       [&](const SimplerMesh& form) { return form.Error * mostPixels <= UnseenError; });
    return coarsest == _simplerForms->rend() ? *_mesh : coarsest->Mesh;
}

template <class Visit>
void MeshRenderer::EachItem(const Mesh& form, Visit&& visit) const {
    for (int slot = 0; slot < form.PartCount(); ++slot) {
        auto item = ItemOf(slot);
        item.Mesh = &form;
        item.IsInView = true;
        if (item.Material) visit(item);
    }
}

void MeshRenderer::Show(DrawList& list, const View& view) {
    if (!_mesh) return;
    const Bounds box = WorldBounds();
    if (view.Shows(box)) EachItem(FormFor(view, box), [&](const DrawItem& item) { list.Add(item); });
}

void MeshRenderer::Preload(GraphicsDevice& device) {
    if (!_mesh) return;
    const auto preload = [&](const DrawItem& item) { device.Preload(item); };
    EachItem(*_mesh, preload);
    if (_simplerForms)
        for (const auto& form : *_simplerForms) EachItem(form.Mesh, preload);
}

void MeshRenderer::OnEnabled() {
    const auto* scenery = Object().FindAbove<Scenery>();
    if (!scenery || !scenery->IsEnabled()) {
        LeaveScenery();
        return Renderer::OnEnabled();
    }
    auto& display = GetEngine().Get<Display>();
    display.Remove(*this);
    // The piece outlives OnDisabled, so enabling again reuses it.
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
