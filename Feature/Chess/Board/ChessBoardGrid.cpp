#include "Board/ChessBoardGrid.h"

#include "Maths/Numbers.h"

std::optional<BoardSquare> ChessBoardGrid::WorldToSquare(const Vector3& world) {
    const BoardSquare square{ToWhole(std::floor(4 - world.y)), ToWhole(std::floor(world.x + 4))};
    return square.IsOnBoard() ? std::optional(square) : std::nullopt;
}

std::string ChessBoardGrid::KmpToSquareName(BoardSquare square) {
    return {static_cast<char>('a' + square.Col), static_cast<char>('1' + square.Row)};
}

std::optional<BoardSquare> ChessBoardGrid::TryKmpFromSquareName(std::string_view name) {
    if (name.size() != 2) return {};
    const BoardSquare square{name[1] - '1', name[0] - 'a'};
    return square.IsOnBoard() ? std::optional(square) : std::nullopt;
}
