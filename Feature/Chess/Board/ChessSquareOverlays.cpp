/*
 * Merges three inputs (capture squares, hint squares and the square of the previous move) into at
 * most one decoration per square. Each setter replaces its own input and runs Rebuild, which works
 * out the wanted overlay for the whole board and calls Place only where it differs from what lies
 * there. Initialize must come before the first square to color, because Place spawns from the
 * factory.
 */
#include "Board/ChessSquareOverlays.h"

#include "Items/BoardDecoration.h"
#include "Items/ChessBoardItemFactory.h"

void ChessSquareOverlays::Initialize(ChessBoardItemFactory& factory) { _factory = factory; }

void ChessSquareOverlays::SetCaptureSquares(std::vector<BoardSquare> squares) {
    _captureSquares = std::move(squares);
    Rebuild();
}

void ChessSquareOverlays::SetHintSquares(std::vector<BoardSquare> squares) {
    _hintSquares = std::move(squares);
    Rebuild();
}

void ChessSquareOverlays::SetPreviousMoveSquare(std::optional<BoardSquare> square) {
    _previousMoveSquare = square;
    Rebuild();
}

void ChessSquareOverlays::Clear() {
    _captureSquares.clear();
    _hintSquares.clear();
    _previousMoveSquare.reset();
    Rebuild();
}

void ChessSquareOverlays::Rebuild() {
    std::array<SquareOverlay, ChessBoardGrid::SquareCount> desired{};
    const auto paint = [&](BoardSquare square, SquareOverlay overlay) {
        if (square.IsOnBoard()) desired[ChessBoardGrid::IndexOf(square)] = overlay;
    };
    // Painted from the lowest to the highest rank, as later paint covers earlier: a square that is
    // both a hint and a capture ends up as Capture.
    if (_previousMoveSquare) paint(*_previousMoveSquare, SquareOverlay::PreviousMove);
    for (const auto square : _hintSquares) paint(square, SquareOverlay::Hint);
    for (const auto square : _captureSquares) paint(square, SquareOverlay::Capture);

    for (int index = 0; index < ChessBoardGrid::SquareCount; ++index)
        if (desired[index] != _placed[index]) Place(index, desired[index]);
}

void ChessSquareOverlays::Place(int index, SquareOverlay overlay) {
    if (const auto factory = _factory.Lock()) factory->Decorations().Despawn(_decorations[index]);
    _decorations[index] = nullptr;
    // Noted before the early return, so that an emptied square compares equal to None in the next
    // Rebuild.
    _placed[index] = overlay;
    if (overlay == SquareOverlay::None) return;

    const auto type = overlay == SquareOverlay::Capture ? DecorationType::CaptureOverlay
                      : overlay == SquareOverlay::Hint  ? DecorationType::HintOverlay
                                                        : DecorationType::PreviousMoveOverlay;
    const BoardSquare square = ChessBoardGrid::IndexToDisplay(index);
    BoardDecoration& decoration = _factory->Decorations().Spawn(type, square);
    _decorations[index] = decoration;
    if (auto* animation = decoration.GetAnimation<AbstractBoardItemAnimation>()) animation->Play({decoration, square});
}
