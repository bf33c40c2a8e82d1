#pragma once
#include "Display/Renderer.h"
#include "Display/Sprite.h"

// Shows a sprite flat in the world, around its pivot.
class SpriteRenderer final : public Renderer {
public:
    const std::shared_ptr<::Sprite>& GetSprite() const { return _sprite.Share(); }
    void SetSprite(std::shared_ptr<::Sprite> sprite) { _sprite = std::move(sprite); }
    Colour GetColour() const { return _colour; }
    void SetColour(Colour colour) { _colour = colour; }

    Bounds LocalBounds() const override;
    void Show(DrawList& list, const View& view) override;

private:
    void Build();

    Asset<::Sprite> _sprite;
    Colour _colour = Colour::White;
    Mesh _mesh;
    std::shared_ptr<::Sprite> _builtSprite;
    Colour _builtColour;

public:
    using Serialised = Extends<SpriteRenderer, Renderer, &SpriteRenderer::_sprite, &SpriteRenderer::_colour>;
};
