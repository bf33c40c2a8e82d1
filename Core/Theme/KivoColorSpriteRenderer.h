/*
 * Declares an applier whose renderer and color both come from serialised data, as it has no
 * setters.
 */
#pragma once
#include "Assets/Asset.h"
#include "Records/Members.h"
#include "Theme/KivoColor.h"
#include "Theme/ThemeApplier.h"

class SpriteRenderer;

// Colors the sprite renderer that it is given.
class KivoColorSpriteRenderer final : public ThemeApplier {
protected:
    void Apply() override;

private:
    // May lie on another object, since Apply never searches for one itself.
    Ref<SpriteRenderer> _renderer;
    Asset<KivoColor> _color;

public:
    using Serialised = Members<KivoColorSpriteRenderer, &KivoColorSpriteRenderer::_renderer, &KivoColorSpriteRenderer::_color>;
};
