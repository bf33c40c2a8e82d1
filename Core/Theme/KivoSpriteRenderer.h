#pragma once
#include "Records/Members.h"
#include "Theme/KivoSprite.h"
#include "Theme/ThemeApplier.h"

class SpriteRenderer;

// Gives the sprite renderer on its object the sprite of the present theme.
class KivoSpriteRenderer final : public ThemeApplier {
public:
    const std::shared_ptr<KivoSprite>& Sprite() const { return _sprite.Share(); }
    void SetSprite(std::shared_ptr<KivoSprite> sprite);

protected:
    void Apply() override;

private:
    Asset<KivoSprite> _sprite;
    Ref<SpriteRenderer> _renderer;

public:
    using Serialised = Members<KivoSpriteRenderer, &KivoSpriteRenderer::_sprite, &KivoSpriteRenderer::_renderer>;
};
