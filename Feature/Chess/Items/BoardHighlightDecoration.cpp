/*
 * Picks one of two theme colors by the shade of the square, and picks again on enabling and on
 * each theme change.
 */
#include "Items/BoardHighlightDecoration.h"

#include "Display/SpriteRenderer.h"
#include "Theme/KivoTheme.h"

void BoardHighlightDecoration::OnEnabled() {
    _themeChanged = KivoTheme::Changed().Subscribe(*this, [this](KivoThemeMode) { Repaint(); });
    Repaint();
}

void BoardHighlightDecoration::Repaint() {
    const auto& color = IsOnLightSquare() ? _whiteSquareColor : _graySquareColor;
    if (auto* renderer = Renderer()) renderer->SetColor(color ? color->Color() : Color::White);
}
