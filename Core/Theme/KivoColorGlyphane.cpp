#include "Theme/KivoColorGlyphane.h"

#include "Canvas/TextLabel.h"
#include "Scene/SceneObject.h"

void KivoColorGlyphane::OnCreated() {
    if (!_text) _text = Object().Find<TextLabel>();
}

void KivoColorGlyphane::OnEnabled() {
    if (const auto text = _text.Lock()) {
        _lookChanged = text->LookChanged.Subscribe(*this, [this] { Apply(); });
        _geometryChanged = text->GeometryChanged.Subscribe(*this, [this] { OnGeometryChanged(); });
    }
    ThemeApplier::OnEnabled();
}

void KivoColorGlyphane::OnDisabled() {
    _lookChanged.Dispose();
    _geometryChanged.Dispose();
    ThemeApplier::OnDisabled();
}

void KivoColorGlyphane::SetStyle(std::shared_ptr<KivoFontStyle> style) {
    _style = std::move(style);
    Apply();
}
void KivoColorGlyphane::SetFaceColor(std::shared_ptr<KivoColor> color) {
    _faceColor = std::move(color);
    Apply();
}
void KivoColorGlyphane::SetOutlineColor(std::shared_ptr<KivoColor> color) {
    _outlineColor = std::move(color);
    Apply();
}
void KivoColorGlyphane::SetUnderlayColor(std::shared_ptr<KivoColor> color) {
    _underlayColor = std::move(color);
    Apply();
}

const std::shared_ptr<KivoColor>& KivoColorGlyphane::Resolve(const Asset<KivoColor>& own,
                                                             Asset<KivoColor> KivoFontStyle::* ofStyle) const {
    return own || !_style ? own.Share() : ((*_style).*ofStyle).Share();
}

void KivoColorGlyphane::Apply() {
    const auto text = _text.Lock();
    if (!text || !_style || _isApplying) return;
    _isApplying = true;
    if (TextStyle style = text->Style(); !_style->Font.empty() && style.Family != _style->Font) {
        style.Family = _style->Font;
        text->SetStyle(style);
    }
    _fontSize = text->FontSize();
    ApplyTo(*text, _style->FaceOnTop ? Outline | Underlay : Face | Outline | Underlay);
    UpdateFaceOverlay();
    if (const auto overlay = _faceOverlay.Lock(); overlay && _style->FaceOnTop) ApplyTo(*overlay, Face);
    _isApplying = false;
}

void KivoColorGlyphane::ApplyTo(TextLabel& text, int flags) const {
    const auto face = FaceColor(), outline = OutlineColor();
    const auto underlay = _style->UnderlayUsesOverlayColor ? outline : UnderlayColor();
    TextLook look;
    look.FaceDilate = _style->FaceDilate * _fontSize;
    if ((flags & Outline) && outline) {
        look.Outline = outline->Color();
        look.OutlineWidth = _style->OutlineWidth * _fontSize;
    }
    if ((flags & Underlay) && underlay) {
        look.Underlay = underlay->Color();
        look.UnderlayDilate = _style->UnderlayDilate * _fontSize;
        look.UnderlayOffset = Vector2(_style->UnderlayOffsetX, -_style->UnderlayOffsetY) * _fontSize;
    }
    const auto& main = flags & Face ? face : outline;
    text.SetColor(main ? main->Color() : flags & Face ? Color::White : Color::Clear);
    text.SetLook(look);
}

void KivoColorGlyphane::OnGeometryChanged() {
    const auto text = _text.Lock();
    if (!text || !IsActive() || _isApplying) return;
    if (text->FontSize() != _fontSize) Apply();
    UpdateFaceOverlay();
}

void KivoColorGlyphane::UpdateFaceOverlay() {
    const auto overlay = _faceOverlay.Lock();
    const auto text = _text.Lock();
    if (!overlay || !text) return;
    const bool isShown = _style && _style->FaceOnTop;
    overlay->Object().SetActive(isShown);
    if (!isShown) return;
    overlay->SetStyle(text->Style());
    overlay->SetVertical(text->Vertical());
    overlay->SetText(text->Text());
}
