// A chess piece. Its color and type are those of its template and never change: a promoted pawn makes way for another piece.
#pragma once
#include "Activity/ChessWire.h"
#include "Items/BoardPiece.h"

class AbstractChessPieceStateController;
class ChessPieceVectaController;

class ChessPiece final : public BoardPiece {
public:
    ChessPieceColor Color() const { return _color; }
    ChessPieceType Type() const { return _type; }
    AbstractChessPieceStateController* StateController() const { return _stateController.Lock().get(); }
    ChessPieceVectaController* VectaController() const { return _vectaController.Lock().get(); }

private:
    ChessPieceColor _color = ChessPieceColor::White;
    ChessPieceType _type = ChessPieceType::Pawn;
    Ref<AbstractChessPieceStateController> _stateController;  // kings have one
    Ref<ChessPieceVectaController> _vectaController;

public:
    static constexpr Wire WireNames[] = {{"_type", "pieceType"}};  // "type" names the component
    using Serialised = Extends<ChessPiece, BoardPiece, &ChessPiece::_color, &ChessPiece::_type, &ChessPiece::_stateController,
                               &ChessPiece::_vectaController>;
};
