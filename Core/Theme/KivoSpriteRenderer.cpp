/*
 * Shows the sprite that fits the theme on the object's own SpriteRenderer, asking KivoSprite anew
 * at each Apply because its answer changes with the mode.
 */
#include "Theme/KivoSpriteRenderer.h"

#include "Display/SpriteRenderer.h"
#include "Scene/SceneObject.h"

void KivoSpriteRenderer::SetSprite(std::shared_ptr<KivoSprite> sprite) {
    _sprite = std::move(sprite);
    Apply();
}

void KivoSpriteRenderer::Apply() {
    auto renderer = _renderer.Lock();
    // Searches again when the reference is empty or points to another object.
    if (!renderer || &renderer->Object() != &Object()) {
        _renderer = Object().Find<SpriteRenderer>();
        renderer = _renderer.Lock();
    }
    // With no sprite for this mode the renderer keeps its last one.
    if (renderer && _sprite && _sprite->Sprite()) renderer->SetSprite(_sprite->Sprite());
}
