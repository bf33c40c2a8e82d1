/*
 * Decides whether one renderer is drawn by its cell or by itself, and whether the shadow map holds
 * it. A move or change puts the piece on the disturbed list of SceneryBatches, and Update then
 * compares the renderer with the remembered state. Once it has been calm for long enough, or as
 * soon as its mesh differs, Settle remembers a new state and picks the cell anew. Shadow changes
 * are reported with the remembered box, so the old one must be reported before it is replaced.
 */
#include "Display/Scenery/SceneryPiece.h"

#include "Display/MeshRenderer.h"
#include "Display/Scenery/SceneryBatches.h"

namespace {

constexpr int FramesToSettle = 20;
// A wobble within this distance keeps the shadow that it had, which saves drawing the shadow map.
constexpr float ShadowSlack = 0.75f;

}  // namespace

SceneryPiece::SceneryPiece(MeshRenderer& renderer, SceneryBatches& scenery) : _renderer(renderer), _scenery(scenery) {
    _renderer.GetTransform().AddListener(*this);
}

void SceneryPiece::Dispose() {
    _renderer.GetTransform().RemoveListener(*this);
    SetThrowsShadow(false);
    if (_cell) _scenery.Remove(*this, *_cell);
    if (_isDisturbed) std::erase(_scenery._disturbed, this);
}

void SceneryPiece::Disturb() {
    // The list holds a piece only once, and a piece that is already on it keeps its count of calm
    // frames.
    if (std::exchange(_isDisturbed, true)) return;
    _calmFrames = 0;
    _scenery._disturbed.push_back(this);
}

// Only moving keeps it from settling, so what has landed and still glows gets its shadow.
void SceneryPiece::OnMoved() {
    Disturb();
    _calmFrames = 0;
}

bool SceneryPiece::PartThrowsShadow(int part) const {
    const auto& material = _rest.Materials[std::size_t(part)];
    return material && material->CastsShadow && material->State.DepthWrite;
}

bool SceneryPiece::Update() {
    _isAtRest = false;
    if (!_renderer.IsActive() || !_renderer.GetMesh()) {
        SetThrowsShadow(false);
        return true;
    }
    const Matrix4& place = _renderer.GetTransform().ToWorld();
    const bool isPlain = !_renderer.HasOverrides() && _renderer.SortingOrder() == 0;
    const auto isAsItRests = [&] { return place == _rest.Place && HasRestMaterials(); };
    const bool isCalm = ++_calmFrames >= FramesToSettle;
    // Materials that come with overrides are those of a passing effect, and the old ones will be back.
    if (!HasRestShape() || (isCalm && (isPlain ? !isAsItRests() : place != _rest.Place))) Settle();

    // Only positions are compared: a piece 0.5 away from its rest keeps its shadow, and one 1.0
    // away loses it until it comes back or settles.
    SetThrowsShadow(Distance(Vector3(place[3]), Vector3(_rest.Place[3])) < ShadowSlack);
    _isAtRest = isPlain && isAsItRests();
    return _isAtRest;
}

bool SceneryPiece::HasRestShape() const {
    // Before the first Settle the resting mesh is null, and Update has made sure that the
    // renderer's isn't, so the comparison fails before the null is followed.
    return _renderer.GetMesh() == _rest.Mesh && _rest.Mesh->Revision() == _rest.MeshRevision;
}

bool SceneryPiece::HasRestMaterials() const {
    for (int slot = 0; const auto& material : _rest.Materials)
        if (_renderer.GetMaterial(slot++) != material) return false;
    return true;
}

void SceneryPiece::Settle() {
    SetThrowsShadow(false);
    if (_cell) _scenery.Remove(*this, *_cell);
    const auto& mesh = _renderer.GetMesh();
    _rest = {_renderer.GetTransform().ToWorld(), _renderer.WorldBounds(), mesh, mesh->Revision(), {}};
    for (int slot = 0; slot < mesh->PartCount(); ++slot) _rest.Materials.push_back(_renderer.GetMaterial(slot));
    _cell = &_scenery.CellAt(_rest.Box.Centre());
    _cell->Add(*this);
}

void SceneryPiece::SetThrowsShadow(bool throws) {
    bool hasCaster = false;
    for (int part = 0; part < std::ssize(_rest.Materials); ++part) hasCaster = hasCaster || PartThrowsShadow(part);
    throws = throws && _renderer.CastsShadow() && hasCaster;
    if (std::exchange(_throwsShadow, throws) != throws) _scenery.ShadowChanged(_rest.Box);
}
