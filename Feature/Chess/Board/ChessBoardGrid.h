// Where the squares are. The host counts rows from the first rank and columns from the a-file ("Kmp"); the board is drawn with
// display row 0 at the top and column 0 at the left. Squares are one unit wide, and the board's middle is the world's origin.
#pragma once
#include "Maths/Vector.h"

#include <optional>
#include <string>
#include <string_view>

struct BoardSquare {
    int Row = -1;
    int Col = -1;
    bool IsOnBoard() const { return Row >= 0 && Row < 8 && Col >= 0 && Col < 8; }
    bool operator==(const BoardSquare&) const = default;
};
inline constexpr BoardSquare NoSquare;

struct BoardMove {
    BoardSquare From, To;
    bool operator==(const BoardMove&) const = default;
};

class ChessBoardGrid {
public:
    static constexpr int Size = 8;
    static constexpr int SquareCount = 64;

    bool WhiteAtBottom = true;

    // Each is the other's inverse. What is off the board gives NoSquare.
    BoardSquare KmpToDisplay(BoardSquare square) const { return KmpToDisplay(square, WhiteAtBottom); }
    BoardSquare DisplayToKmp(BoardSquare square) const { return KmpToDisplay(square, WhiteAtBottom); }
    static BoardSquare KmpToDisplay(BoardSquare square, bool whiteAtBottom) {
        if (!square.IsOnBoard()) return NoSquare;
        return whiteAtBottom ? BoardSquare{7 - square.Row, square.Col} : BoardSquare{square.Row, 7 - square.Col};
    }

    static BoardSquare DisplayToKmp(BoardSquare square, bool whiteAtBottom) { return KmpToDisplay(square, whiteAtBottom); }
    Vector3 KmpToWorld(BoardSquare square) const { return SquareToWorld(KmpToDisplay(square)); }
    // From here on squares are those of the display.
    static Vector3 SquareToWorld(BoardSquare square) { return {float(square.Col) - 3.5f, 3.5f - float(square.Row), 0}; }
    static std::optional<BoardSquare> WorldToSquare(const Vector3& world);
    static int IndexOf(BoardSquare square) { return square.Row * Size + square.Col; }
    static BoardSquare IndexToDisplay(int index) { return {index / Size, index % Size}; }
    static bool IsLightSquare(BoardSquare square) { return (square.Row + square.Col) % 2 == 0; }

    // "e4" is the host's row 3, column 4.
    static std::string KmpToSquareName(BoardSquare square);
    static std::optional<BoardSquare> TryKmpFromSquareName(std::string_view name);
};
