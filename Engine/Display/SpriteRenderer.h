/*
 * Holds a sprite and a colour along with the mesh last built from them. The setters only store
 * their values, and the next Show that has something visible to draw brings the mesh up to date.
 */
#pragma once
#include "Display/Renderer.h"
#include "Display/Sprite.h"

// Shows a sprite flat in the world, around its pivot.
class SpriteRenderer final : public Renderer {
public:
    const std::shared_ptr<::Sprite>& GetSprite() const { return _sprite.Share(); }
    void SetSprite(std::shared_ptr<::Sprite> sprite) { _sprite = std::move(sprite); }
    Color GetColor() const { return _color; }
    void SetColor(Color color) { _color = color; }

    Bounds LocalBounds() const override;
    void Show(DrawList& list, const View& view) override;

private:
    void Build();

    Asset<::Sprite> _sprite;
    Color _color = Color::White;
    Mesh _mesh;
    // Shared ownership keeps the old sprite alive, so a new one can't get its address and pass for
    // it.
    std::shared_ptr<::Sprite> _builtSprite;
    Color _builtColor;

public:
    using Serialised = Extends<SpriteRenderer, Renderer, &SpriteRenderer::_sprite, &SpriteRenderer::_color>;
};
