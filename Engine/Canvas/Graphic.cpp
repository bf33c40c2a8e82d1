/*
 * Collects changes as two marks, for vertices and material, and queues the graphic with Canvases,
 * whose Step calls Build to redo just what is marked. Tint and group alpha lie on top: they are
 * multiplied into a copy of the built colors, so fading needs no rebuild. Show then adds the
 * finished mesh to the draw list.
 */
#include "Canvas/Graphic.h"

#include "Canvas/Canvas.h"
#include "Canvas/Canvases.h"
#include "Canvas/MeshBuilder.h"
#include "Display/DrawItem.h"
#include "Maths/Numbers.h"
#include "Runtime/Engine.h"

void Graphic::SetColor(Color color) {
    if (color == _color) return;
    _color = color;
    SetVerticesDirty();
}

void Graphic::SetMaterial(std::shared_ptr<Material> material) {
    if (material == GetMaterial()) return;
    _material = std::move(material);
    SetMaterialDirty();
}

// A hidden graphic is built as a whole when it is shown again.
void Graphic::Dirty(bool& mark) {
    if (!IsActive()) return;
    mark = true;
    // Queued once until Build clears the flag, however many changes come: SetAllDirty marks twice
    // but queues once.
    if (!std::exchange(_isWaiting, true)) GetEngine().Get<Canvases>().BuildLater(*this);
}
void Graphic::SetVerticesDirty() { Dirty(_verticesDirty); }
void Graphic::SetMaterialDirty() { Dirty(_materialDirty); }
void Graphic::SetAllDirty() {
    SetVerticesDirty();
    SetMaterialDirty();
}

void Graphic::OnEnabled() {
    // Changes made while it was inactive left no mark, so everything is built again.
    SetAllDirty();
    GetEngine().Get<Canvases>().Rearrange();
}
void Graphic::OnDisabled() {
    _canvas = nullptr;
    GetEngine().Get<Canvases>().Rearrange();
}
void Graphic::OnParentChanged() { GetEngine().Get<Canvases>().Rearrange(); }

RectTransform& Graphic::GetRectTransform() const {
    if (!_rectTransform) _rectTransform = &RectTransform::Of(Object());
    return *_rectTransform;
}

Rect Graphic::PixelAdjustedRect() const {
    const Rect rect = GetRectTransform().GetRect();
    return _canvas ? _canvas->PixelAdjusted(rect, GetTransform()) : rect;
}

void Graphic::Build(MeshBuilder& builder) {
    // Cleared before the work, as are the marks below, so that a change made during the build
    // queues the graphic again.
    _isWaiting = false;
    if (!IsActive()) return;
    const bool buildsMesh = std::exchange(_verticesDirty, false), takesMaterial = std::exchange(_materialDirty, false);
    try {
        if (buildsMesh) BuildMesh(builder);
        if (takesMaterial) TakeMaterial();
    } catch (...) {  // its next change tries all of it again
        // Both marks come back, even if only the material failed, but nothing is queued: the next
        // change does that.
        _verticesDirty |= buildsMesh;
        _materialDirty |= takesMaterial;
        throw;
    }
}

void Graphic::RebuildIfMoved() {
    if (_builtPlace != GetTransform().Revision()) SetVerticesDirty();
}

void Graphic::BuildMesh(MeshBuilder& builder) {
    // Taken before the mesh is populated, so that a move during that still shows up in
    // RebuildIfMoved.
    _builtPlace = GetTransform().Revision();
    OnPopulateMesh(builder);
    builder.WriteTo(_mesh);
    OnMeshBuilt(_mesh);
    // Copied after OnMeshBuilt, so color changes made there survive each new tint.
    _ownColors = _mesh.Colors;
    ApplyTint();
}

void Graphic::TakeMaterial() {
    // Only the address is kept, so what ModifiedMaterial returns has to live until the next build.
    // The old material is let go after the pointer has moved on.
    _shownMaterial = &ModifiedMaterial(_material ? *_material : GetEngine().Get<Canvases>().DefaultMaterial());
    _builtWith = _material.Share();
    _shownTexture = MainTexture();
}

void Graphic::OnPopulateMesh(MeshBuilder& builder) {
    builder.Clear();
    builder.AddQuad(PixelAdjustedRect(), {0, 0, 1, 1}, ToColor32(_color));
}

void Graphic::SetShade(Canvas& canvas, float alpha) {
    _canvas = &canvas;
    if (std::exchange(_groupAlpha, alpha) != alpha) ApplyTint();
}

void Graphic::ApplyTint() {
    const Color tint = _tint * Color{1, 1, 1, _groupAlpha};
    // Starts from the built colors every time, so tints don't pile up: alpha 200 under a group
    // alpha of 0.5 gives about 100, however often this runs.
    for (std::size_t i = 0; i < _ownColors.size(); ++i)
        _mesh.Colors[i] = tint == Color::White ? _ownColors[i] : ToColor32(ToColor(_ownColors[i]) * tint);
    _mesh.Changed();
}

void Graphic::FadeTint(Color tint, float seconds) {
    if (tint == _fadeTo) return;
    // Read before the times are reset. A fade still under way is already queued, so it only
    // changes course, starting from the tint it has reached.
    const bool fades = _fadeTime < _fadeSeconds;
    _fadeFrom = _tint;
    _fadeTo = tint;
    _fadeTime = 0;
    _fadeSeconds = seconds;
    if (seconds <= 0 || !IsActive()) {
        _fadeSeconds = 0;
        AdvanceFade(0);
    } else if (!fades) {
        GetEngine().Get<Canvases>().FadeLater(*this);
    }
}

bool Graphic::AdvanceFade(float seconds) {
    _fadeTime += seconds;
    // A fade of no length counts as complete, which also avoids dividing by zero. After 0.1 of 0.4
    // seconds the part is 0.25.
    const float part = _fadeSeconds > 0 ? Clamp01(_fadeTime / _fadeSeconds) : 1;
    _tint = part < 1 ? Mix(_fadeFrom, _fadeTo, part) : _fadeTo;
    ApplyTint();
    return part < 1;
}

void Graphic::Show(DrawList& list, const DrawItem& common, const View&) { ShowPart(list, common, 0, _shownTexture.get()); }

void Graphic::ShowPart(DrawList& list, const DrawItem& common, int part, const Texture* texture) const {
    // Before the first successful build there is no material, so nothing is drawn.
    if (_mesh.Indices.empty() || _groupAlpha <= 0 || !_shownMaterial) return;
    DrawItem item = common;
    item.Mesh = &_mesh;
    item.Part = part;
    item.Material = _shownMaterial;
    item.Texture = texture;
    list.Add(item);
}
