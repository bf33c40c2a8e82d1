/*
 * Passes the color on at each Apply; a missing renderer or color leaves everything as it was.
 */
#include "Theme/KivoColorSpriteRenderer.h"

#include "Display/SpriteRenderer.h"

void KivoColorSpriteRenderer::Apply() {
    if (const auto renderer = _renderer.Lock(); renderer && _color) renderer->SetColor(_color->Color());
}
