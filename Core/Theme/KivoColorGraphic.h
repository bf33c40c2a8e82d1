/*
 * Declares an applier that joins one themed color to one graphic; SetColor applies at once, the
 * base class does so on enabling and on theme changes.
 */
#pragma once
#include "Assets/Asset.h"
#include "Records/Members.h"
#include "Theme/KivoColor.h"
#include "Theme/ThemeApplier.h"

class Graphic;

// Colors the graphic on its object.
class KivoColorGraphic final : public ThemeApplier {
public:
    const std::shared_ptr<KivoColor>& Color() const { return _color.Share(); }
    void SetColor(std::shared_ptr<KivoColor> color);

protected:
    void Apply() override;

private:
    Asset<KivoColor> _color;
    // Remembered between calls; Apply looks it up again when it does not fit.
    Ref<Graphic> _graphic;

public:
    using Serialised = Members<KivoColorGraphic, &KivoColorGraphic::_color, &KivoColorGraphic::_graphic>;
};
