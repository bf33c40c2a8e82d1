// How a piece hangs from the finger: by a pin above its foot, like a pendulum that swings back as it is pulled along.
#pragma once
#include "Board/ChessBoardGrid.h"
#include "Records/Members.h"

#include <utility>

class ChessPiece;

struct PieceDragSettings {
    float PinHeight = 0.35f;   // above the foot, in heights of the piece
    float SmoothTime = 0.06f;  // seconds in which the pin follows the finger
    float MaxTilt = 15;        // degrees
    float TiltSmoothTime = 0.1f;
};

class PieceDrag {
public:
    // The piece keeps its distance to the place where the finger went down.
    PieceDrag(ChessPiece& piece, const Vector3& pressed, const PieceDragSettings& settings);

    void Move(const Vector3& finger, float seconds);
    // Whether the finger hasn't been over this square just before.
    bool Enters(BoardSquare square) { return std::exchange(_hovered, square) != square; }

private:
    float PinHeight() const;

    ChessPiece* _piece;
    const PieceDragSettings* _settings;
    Vector3 _pin, _grabOffset, _velocity{0};
    float _tilt = 0;
    BoardSquare _hovered = NoSquare;
};
