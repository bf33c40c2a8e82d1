/*
 * Fits a canvas to the screen, collects the graphics below it and draws them. Join and Leave
 * bracket the time in which it is entered in Canvases, and a change of parent or mode goes through
 * both. Arrange rebuilds the lists of graphics and masks by walking the objects with Collect; Show
 * and the pointer code read the result through ShownGraphics. A nested canvas takes its scale from
 * the one above, and an active one collects its own graphics.
 */
#include "Canvas/Canvas.h"

#include "Canvas/CanvasGroup.h"
#include "Canvas/Canvases.h"
#include "Canvas/Graphic.h"
#include "Canvas/LayoutGroup.h"
#include "Canvas/RectMask.h"
#include "Runtime/Engine.h"

#include <cmath>

void Canvas::OnCreated() { RectTransform::Of(Object()); }
void Canvas::OnEnabled() { Join(); }
void Canvas::OnDisabled() { Leave(); }
void Canvas::OnParentChanged() {
    if (!IsActive()) return;
    Leave();
    Join();
}

void Canvas::Join() {
    const SceneObject* parent = Object().Parent();
    Canvas* above = parent ? parent->FindAbove<Canvas>() : nullptr;
    _above = above;
    _isRoot = !above;
    // A nested canvas takes over mode and camera at the moment it joins.
    if (above) {
        _mode = above->_mode;
        _camera = above->_camera;
    }
    GetEngine().Get<Canvases>().Add(*this);
}

// The lists hold plain pointers, so they are emptied here. Clearing the fingerprint makes the next
// LayOutIfRearranged compare with an empty one, and pointers still held get their exit and up
// events without a click.
void Canvas::Leave() {
    _shown.clear();
    _masks.clear();
    _laidOutContents = {};
    _pointers.LoseAll();
    GetEngine().Get<Canvases>().Remove(*this);
}

void Canvas::SetMode(CanvasMode mode) {
    const bool isShown = IsActive();
    if (isShown) Leave();
    _mode = mode;
    if (isShown) Join();
}

void Canvas::SetReferenceSize(Vector2 size, float matchHeight) {
    _referenceSize = size;
    _matchHeight = matchHeight;
    if (IsActive()) Fit();
}

View Canvas::GetView() const {
    const Camera* camera = GetCamera();
    return camera ? camera->GetView() : View::Screen(GetEngine().Get<Canvases>().ScreenSize());
}

void Canvas::Fit() {
    if (!_isRoot || _mode == CanvasMode::World) return;
    const Vector2 pixels = GetEngine().Get<Canvases>().ScreenSize();
    const Vector2 ratio = pixels / _referenceSize;
    const bool scales = _referenceSize.x > 0 && _referenceSize.y > 0;
    // Mixes the ratios as logarithms, so that doubling and halving weigh the same. For a reference
    // of 1000 by 500 on a screen of 1000 by 2000 the ratios are 1 and 4; a match of 0.5 gives 2,
    // and the canvas measures 500 by 1000 units.
    _scaleFactor = scales ? std::exp2(std::lerp(std::log2(ratio.x), std::log2(ratio.y), _matchHeight)) : 1;

    auto& rect = RectTransform::Of(Object());
    rect.SetSizeDelta(pixels / _scaleFactor);
    Vector3 place(pixels * rect.Pivot(), 0);
    Quaternion rotation = NoRotation;
    float scale = _scaleFactor;
    if (const ::Camera* camera = GetCamera()) {
        const View view = camera->GetView();
        place = view.ScreenToWorld({pixels * rect.Pivot(), _planeDistance});
        // The world distance between neighbouring pixels on the canvas's plane turns the scale
        // from pixels into world units.
        scale *= Distance(view.ScreenToWorld({0, 0, _planeDistance}), view.ScreenToWorld({1, 0, _planeDistance}));
        rotation = camera->GetTransform().Rotation();
    }
    Transform& transform = GetTransform();
    // Each value is written only if it differs, so a canvas that already fits leaves its transform
    // alone.
    if (transform.Position() != place) transform.SetPosition(place);
    if (transform.Rotation() != rotation) transform.SetRotation(rotation);
    if (transform.LocalScale() != Vector3(scale)) transform.SetLocalScale(Vector3(scale));
}

float Canvas::ScaleFactor() const {
    const auto above = _above.Lock();
    return above ? above->ScaleFactor() : _scaleFactor;
}

// Objects may have gone since the last interface pass.
const std::vector<Canvas::Shown>& Canvas::ShownGraphics() const {
    GetEngine().Get<Canvases>().Arrange();
    return _shown;
}

void Canvas::Arrange() {
    _shown.clear();
    _masks.clear();
    const SceneObject* parent = Object().Parent();
    // Starts with the alpha of the parent, not of the object itself: Collect multiplies in the
    // object's own group, which would otherwise count twice.
    Collect(Object(), nullptr, parent ? CanvasGroup::AlphaOf(*parent) : 1);
}

void Canvas::SnapToPixels() {
    if (!_pixelPerfect) return;
    for (const Shown& shown : _shown) shown.Item->RebuildIfMoved();
}

void Canvas::LayOutIfRearranged() {
    Fingerprint contents;
    Object().Each([&](const SceneObject& object) {
        const auto active = std::ranges::count_if(object.Components(), &Component::IsActive);
        contents.AddValue(std::array<long, 4>{object.Id(), object.IsActive(), active, std::ssize(object.Children())});
    });
    // Stores the new fingerprint and compares the old one in one step, so an unchanged tree costs
    // no layout.
    if (std::exchange(_laidOutContents, contents) == contents) return;
    for (LayoutGroup* group : Object().FindAllBelow<LayoutGroup>()) group->SetLayoutDirty();
}

void Canvas::Collect(SceneObject& object, RectMask* mask, float alpha) {
    if (!object.IsActive()) return;
    // An active canvas further down collects its own graphics. An inactive one doesn't stop the
    // walk, so what is below it belongs to this canvas.
    if (&object != &Object())
        if (const auto* canvas = object.Find<Canvas>(); canvas && canvas->IsActive()) return;
    // Groups and masks come before the graphics in a loop of their own, so that they affect
    // graphics on the same object whatever the order of its components. Mask and alpha are passed
    // by value and so reach the children but not the siblings.
    for (const auto& component : object.Components()) {
        if (!component->IsActive()) continue;
        if (const auto* group = dynamic_cast<CanvasGroup*>(component.get())) alpha *= group->Alpha();
        if (auto* inner = dynamic_cast<RectMask*>(component.get())) {
            _masks.emplace_back(inner, mask);
            mask = inner;
        }
    }
    for (const auto& component : object.Components())
        if (auto* graphic = dynamic_cast<Graphic*>(component.get()); graphic && graphic->IsActive()) {
            graphic->SetShade(*this, alpha);
            _shown.push_back({graphic, mask});
        }
    for (SceneObject* child : object.Children()) Collect(*child, mask, alpha);
}

void Canvas::Show(DrawList& list, const View& view) {
    const auto& graphics = ShownGraphics();
    // Outer masks stand first in the list, so each one is updated after the mask around it.
    for (const auto& [mask, outer] : _masks) mask->Update(outer);
    DrawItem common;
    common.Order = _sortingOrder;
    common.SortPoint = GetTransform().Position();  // one for all, so that they stay in their own order
    common.Merges = true;
    for (const auto& [graphic, mask] : graphics) {
        common.Place = graphic->GetTransform().ToWorld();
        common.Clip = mask ? &mask->GetClip() : nullptr;
        graphic->Show(list, common, view);
    }
}

// On an overlay world units are pixels, because Fit places and scales the canvas in pixels.
// Corners are therefore rounded in world space and brought back: edges at 10.4 and 20.6 move to 10
// and 21.
Rect Canvas::PixelAdjusted(const Rect& rect, const Transform& transform) const {
    if (!_pixelPerfect || _mode != CanvasMode::Overlay) return rect;
    const auto snapped = [&](Vector2 corner) {
        const Vector3 pixel = transform.PointToWorld({corner, 0});
        return Vector2(transform.PointFromWorld({std::round(pixel.x), std::round(pixel.y), pixel.z}));
    };
    return Rect::Between(snapped(rect.Min()), snapped(rect.Max()));
}
