// Tells a piece's widget what to draw.
#pragma once
#include "Activity/ChessWire.h"
#include "UI/AbstractVectaController.h"

class ChessPiece;

// The four properties that every widget of a piece has, on the board and in the promotion picker.
class ChessPieceProperties {
public:
    // False, with an error in the log, if the widget has no view model.
    bool Bind(const VectaWidget* widget, const std::string& controllerName);
    const std::shared_ptr<VectaProperties>& ViewModel() const { return _viewModel; }

    void WriteDarkMode() const;
    void WriteColor(ChessPieceColor color) const;
    void WriteType(ChessPieceType type) const;
    void WriteKingState(ChessKingState state) const;

private:
    std::shared_ptr<VectaProperties> _viewModel;
    std::shared_ptr<VectaBool> _darkMode;
    std::shared_ptr<VectaNumber> _pieceColorMode, _pieceType, _kingMode;
};

class ChessPieceVectaController final : public AbstractVectaController {
public:
    // The widget goes on drawing a pawn until its jump into the new piece has ended.
    void PlayPromotion();
    void EndPromotion();
    void PlayWrongMove();
    void ApplyDarkMode() const { _properties.WriteDarkMode(); }

    // Whether the widget moves by itself: a king falls, a refused piece shakes its head.
    bool IsMoving() const { return Widget() && Widget()->Artboard() && Widget()->Artboard()->IsMoving(); }

    ChessKingState KingState() const { return _kingState; }
    void SetKingState(ChessKingState state);

protected:
    void OnEnabled() override;
    void OnDisabled() override { _themeChanged.Dispose(); }
    void RefreshWidgetBindings() override;

private:
    void ApplyPieceType() const;
    void Fire(std::string_view trigger) const;

    Ref<ChessPiece> _piece;
    ChessPieceProperties _properties;
    ChessKingState _kingState = ChessKingState::None;
    std::string _promotionTrigger;  // of the promotion under way
    Subscription _themeChanged;

public:
    using Serialised = Extends<ChessPieceVectaController, AbstractVectaController, &ChessPieceVectaController::_piece>;
};
