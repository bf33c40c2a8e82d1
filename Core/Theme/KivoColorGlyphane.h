#pragma once
#include "Assets/Asset.h"
#include "Canvas/RectTransform.h"
#include "Records/Members.h"
#include "Theme/KivoFontStyle.h"
#include "Theme/ThemeApplier.h"

class TextLabel;

// Gives the text on its object the font and the colors of a style.
class KivoColorGlyphane final : public ThemeApplier, public IRectListener {
public:
    const std::shared_ptr<KivoFontStyle>& Style() const { return _style.Share(); }
    void SetStyle(std::shared_ptr<KivoFontStyle> style);

    // The own color, else the style's. Null when there is neither.
    const std::shared_ptr<KivoColor>& FaceColor() const { return Resolve(_faceColor, &KivoFontStyle::FaceColor); }
    const std::shared_ptr<KivoColor>& OutlineColor() const { return Resolve(_outlineColor, &KivoFontStyle::OutlineColor); }
    const std::shared_ptr<KivoColor>& UnderlayColor() const { return Resolve(_underlayColor, &KivoFontStyle::UnderlayColor); }
    void SetFaceColor(std::shared_ptr<KivoColor> color);
    void SetOutlineColor(std::shared_ptr<KivoColor> color);
    void SetUnderlayColor(std::shared_ptr<KivoColor> color);

    void Apply() override;
    void OnRectChanged() override { OnGeometryChanged(); }

protected:
    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override;

private:
    enum ApplyFlags { Face = 1, Outline = 2, Underlay = 4 };

    const std::shared_ptr<KivoColor>& Resolve(const Asset<KivoColor>& own, Asset<KivoColor> KivoFontStyle::* ofStyle) const;
    void ApplyTo(TextLabel& text, int flags) const;
    void OnGeometryChanged();
    void UpdateFaceOverlay();

    Asset<KivoFontStyle> _style;
    Asset<KivoColor> _faceColor, _outlineColor, _underlayColor;
    Ref<TextLabel> _faceOverlay;  // a child that was authored with the object
    Ref<TextLabel> _text;
    Subscription _lookChanged, _geometryChanged;
    float _fontSize = 0;       // that outline and underlay were last scaled to
    bool _isApplying = false;  // what it writes makes the text report a change

public:
    using Serialised =
        Members<KivoColorGlyphane, &KivoColorGlyphane::_style, &KivoColorGlyphane::_faceColor, &KivoColorGlyphane::_outlineColor,
                &KivoColorGlyphane::_underlayColor, &KivoColorGlyphane::_faceOverlay, &KivoColorGlyphane::_text>;
};
