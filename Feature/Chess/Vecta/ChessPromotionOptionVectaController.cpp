/*
 * Shows a chosen color and type in a promotion option's widget and follows the theme. SetPiece
 * keeps its choice as well as writing it, so it may be called before the widget is there;
 * RefreshWidgetBindings then writes it again.
 */
#include "Vecta/ChessPromotionOptionVectaController.h"

#include "Theme/KivoTheme.h"

void ChessPromotionOptionVectaController::OnEnabled() {
    _themeChanged = KivoTheme::Changed().Subscribe(*this, [this](KivoThemeMode) { _properties.WriteDarkMode(); });
    _properties.WriteDarkMode();
}

void ChessPromotionOptionVectaController::SetPiece(ChessPieceColor color, ChessPieceType type) {
    _color = color;
    _type = type;
    _properties.WriteColor(color);
    _properties.WriteType(type);
}

void ChessPromotionOptionVectaController::RefreshWidgetBindings() {
    if (!_properties.Bind(Widget(), "ChessPromotionOptionVectaController")) return;
    _properties.WriteDarkMode();
    SetPiece(_color, _type);
    _properties.WriteKingState(ChessKingState::None);
}
