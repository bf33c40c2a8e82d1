// The piece on one button of the promotion picker.
#pragma once
#include "Vecta/ChessPieceVectaController.h"

// Unlike the controller of a piece on the board, it refers to no ChessPiece: color and type come
// from SetPiece alone.
class ChessPromotionOptionVectaController final : public AbstractVectaController {
public:
    void SetPiece(ChessPieceColor color, ChessPieceType type);

protected:
    void OnEnabled() override;
    void OnDisabled() override { _themeChanged.Dispose(); }
    void RefreshWidgetBindings() override;

private:
    ChessPieceProperties _properties;
    // Until SetPiece is called, a widget that binds gets these defaults, a white queen.
    ChessPieceColor _color = ChessPieceColor::White;
    ChessPieceType _type = ChessPieceType::Queen;
    Subscription _themeChanged;

public:
    using Serialised = Extends<ChessPromotionOptionVectaController, AbstractVectaController>;
};
