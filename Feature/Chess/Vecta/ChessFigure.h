// How a chess piece is drawn: a small round character, solid enough to be told apart at the size of a finger's tip.
#pragma once
#include "Activity/ChessWire.h"
#include "Maths/Color.h"

class VectorPainter;

enum class ChessFigureMood { Calm, Worried, Cross, Dizzy };

struct ChessFigure {
    ChessPieceType Type = ChessPieceType::Pawn;
    ChessPieceColor Color = ChessPieceColor::White;
    bool IsDarkTheme = false;
    ChessFigureMood Mood = ChessFigureMood::Calm;

    // Stands with the middle of its foot at (0, 0). A square of the board is 100 wide.
    void Draw(VectorPainter& painter) const;
};
