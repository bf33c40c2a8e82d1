/*
 * Loads an artboard by its names, moves it while the widget is enabled, and finds out whether a
 * screen point hits it. Load only notes the names and sets the status; the artboard is made in the
 * next Advance, which the player calls only for joined widgets. A hit test goes from the screen to
 * the rectangle, from there to a normalized point, and last to the artboard's own units.
 */
#include "Widgets/VectaWidget.h"

#include "Logging/Log.h"
#include "Runtime/Engine.h"
#include "Widgets/VectaPlayer.h"

void VectaWidget::OnEnabled() {
    GetEngine().Get<VectaPlayer>().Join(*this);
    // Only a widget that was never loaded starts here; enabling it again keeps its artboard and
    // state.
    if (_status == VectaStatus::Uninitialized && !_asset.empty()) Load(_asset, _artboardName, _stateMachineName);
}
void VectaWidget::OnDisabled() { GetEngine().Get<VectaPlayer>().Leave(*this); }
void VectaWidget::OnDestroyed() { _artboard.reset(); }  // it keeps this widget's memory

void VectaWidget::Load(std::string asset, std::string artboardName, std::string stateMachineName) {
    _asset = std::move(asset);
    _artboardName = std::move(artboardName);
    _stateMachineName = std::move(stateMachineName);
    SetStatus(VectaStatus::Loading);
}

void VectaWidget::SetStatus(VectaStatus status) {
    _status = status;
    StatusChanged.Raise();
}

void VectaWidget::Advance(float seconds) {
    if (_status == VectaStatus::Loading) {
        _artboard = GetEngine().Get<VectaPlayer>().Make(_asset, _artboardName, *this);
        if (_artboard)
            _artboard->EventReported.Subscribe(*this, [this](const std::string& event) { EventReported.Raise(event); });
        else
            Log::Engine().Error("\"" + Object().Name + "\" wants the artboard \"" + _artboardName + "\" of \"" + _asset +
                                "\", which doesn't exist");
        SetStatus(_artboard ? VectaStatus::Loaded : VectaStatus::Error);
    }
    if (_artboard && _artboard->IsMoving()) _artboard->Advance(seconds);
}

Rect VectaWidget::ArtboardRect() const {
    const Rect rect = RectTransform::Of(Object()).GetRect();
    if (!_artboard || _fit == VectaFit::Fill) return rect;
    // The smaller ratio lets the whole artboard fit. A 100 x 100 artboard in a 200 x 100 rectangle
    // gets min(2, 1) = 1, and so 50 units stay free on its left and right.
    const Vector2 size = _artboard->Size() * std::min(rect.Width / _artboard->Width(), rect.Height / _artboard->Height());
    return Rect::Between(rect.Centre() - size * 0.5f, rect.Centre() + size * 0.5f);
}

Vector2 VectaWidget::ToArtboard(Vector2 point) const {
    const Rect place = ArtboardRect();
    const Vector2 part = (point - place.Min()) / place.Size();
    // The rectangle counts y upwards and the artboard downwards: the lower left corner has part
    // (0, 0) and becomes (0, height). An artboard must be loaded, as HitTest checks before it
    // calls this.
    return Vector2(part.x, 1 - part.y) * _artboard->Size();
}

bool VectaWidget::HitTest(Vector2 normalizedPoint) const {
    if (!_artboard || _hitTestBehaviour == VectaHitTest::None) return false;
    if (_hitTestBehaviour == VectaHitTest::Opaque) return true;
    const Rect rect = RectTransform::Of(Object()).GetRect();
    return _artboard->IsHit(ToArtboard(rect.Min() + rect.Size() * normalizedPoint));
}

bool VectaWidget::IsHit(Vector2 screenPoint, const View& view) const {
    const auto& rect = RectTransform::Of(Object());
    const auto point = rect.PointFromScreen(screenPoint, view);
    return IsActive() && point && rect.GetRect().Contains(*point) && HitTest((*point - rect.GetRect().Min()) / rect.Size());
}
