/*
 * Carries a piece's color, type, king state and the theme into the view model of its widget. The
 * widget may arrive late or be replaced, so the controller remembers the king state and the
 * promotion under way, and RefreshWidgetBindings writes everything again after a successful Bind.
 * While a promotion trigger is set, the type written is Pawn, until EndPromotion clears it.
 */
#include "Vecta/ChessPieceVectaController.h"

#include "Activity/ChessLog.h"
#include "Items/ChessPiece.h"
#include "Records/EnumNames.h"
#include "Theme/KivoTheme.h"
#include "Vecta/ChessPieceArtboard.h"

namespace {

template <class Property, class Value>
void Write(const std::shared_ptr<Property>& property, Value value) {
    // Skips a null property, so writes made before the first Bind do nothing.
    if (property) property->Set(value);
}

}  // namespace

bool ChessPieceProperties::Bind(const VectaWidget* widget, const std::string& controllerName) {
    _viewModel = widget ? widget->ViewModelInstance() : nullptr;
    if (!_viewModel) {
        ChessLog.Error(controllerName + ": the widget loaded without a piece_vm instance");
        return false;
    }
    _darkMode = _viewModel->GetBool(ChessPieceArtboard::DarkMode);
    _pieceColorMode = _viewModel->GetNumber(ChessPieceArtboard::PieceColorMode);
    _pieceType = _viewModel->GetNumber(ChessPieceArtboard::PieceType);
    _kingMode = _viewModel->GetNumber(ChessPieceArtboard::KingMode);
    return true;
}

void ChessPieceProperties::WriteDarkMode() const { Write(_darkMode, KivoTheme::IsDark()); }
void ChessPieceProperties::WriteColor(ChessPieceColor color) const {
    Write(_pieceColorMode, ChessPieceArtboard::ToColorMode(color));
}
void ChessPieceProperties::WriteType(ChessPieceType type) const { Write(_pieceType, ChessPieceArtboard::ToPieceType(type)); }
void ChessPieceProperties::WriteKingState(ChessKingState state) const { Write(_kingMode, ChessPieceArtboard::ToKingMode(state)); }

void ChessPieceVectaController::OnEnabled() {
    // The subscription ends when the controller is disabled, so the theme is also applied at once
    // to catch a change missed meanwhile.
    _themeChanged = KivoTheme::Changed().Subscribe(*this, [this](KivoThemeMode) { ApplyDarkMode(); });
    ApplyDarkMode();
}

void ChessPieceVectaController::RefreshWidgetBindings() {
    if (!_properties.Bind(Widget(), "ChessPieceVectaController")) return;
    ApplyDarkMode();
    if (const auto piece = _piece.Lock()) _properties.WriteColor(piece->Color());
    ApplyPieceType();
    _properties.WriteKingState(_kingState);
    // A widget bound during a promotion has missed the trigger. It fires last, when the pawn to
    // jump from has already been written.
    if (!_promotionTrigger.empty()) Fire(_promotionTrigger);
}

void ChessPieceVectaController::ApplyPieceType() const {
    const auto piece = _piece.Lock();
    // The piece has its new type before the widget may show it: for a pawn that became a queen,
    // Type() is Queen, yet Pawn is written until the promotion ends.
    if (piece) _properties.WriteType(_promotionTrigger.empty() ? piece->Type() : ChessPieceType::Pawn);
}

void ChessPieceVectaController::PlayPromotion() {
    const auto piece = _piece.Lock();
    if (!piece) return;
    // The piece must already have its new type here, since that picks the trigger.
    const auto trigger = ChessPieceArtboard::TryGetPromotionTrigger(piece->Type());
    if (!trigger)
        return ChessLog.Error("ChessPieceVectaController: the artboard has no promotion jump for " +
                              std::string(EnumName(piece->Type())));
    // Set before ApplyPieceType, which reads it to choose Pawn.
    _promotionTrigger = *trigger;
    ApplyPieceType();
    Fire(_promotionTrigger);
}

void ChessPieceVectaController::EndPromotion() {
    if (_promotionTrigger.empty()) return;
    _promotionTrigger.clear();
    ApplyPieceType();
}

void ChessPieceVectaController::PlayWrongMove() { Fire(ChessPieceArtboard::WrongMove); }

void ChessPieceVectaController::Fire(std::string_view trigger) const {
    // Without a view model the trigger is dropped. A promotion is fired again by
    // RefreshWidgetBindings, a wrong move isn't.
    if (!_properties.ViewModel()) return;
    const auto found = _properties.ViewModel()->GetTrigger(trigger);
    found ? found->Fire() : ChessLog.Error("ChessPieceVectaController: piece_vm has no " + std::string(trigger));
}

void ChessPieceVectaController::SetKingState(ChessKingState state) {
    _kingState = state;
    _properties.WriteKingState(state);
}
