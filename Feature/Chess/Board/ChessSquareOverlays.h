// Colors whole squares: the last move, hints of the host, and pieces that can be taken. Only squares that change are touched.
#pragma once
#include "Board/ChessBoardGrid.h"
#include "Scene/Component.h"

#include <array>
#include <optional>

class BoardDecoration;
class ChessBoardItemFactory;

class ChessSquareOverlays final : public Component {
public:
    void Initialize(ChessBoardItemFactory& factory);

    void SetCaptureSquares(std::vector<BoardSquare> squares);
    void SetHintSquares(std::vector<BoardSquare> squares);
    void SetPreviousMoveSquare(std::optional<BoardSquare> square);
    void ClearPreviousMoveSquare() { SetPreviousMoveSquare({}); }
    void Clear();

private:
    // On one square the higher value wins.
    enum class SquareOverlay { None, PreviousMove, Hint, Capture };

    void Rebuild();
    void Place(int index, SquareOverlay overlay);

    std::vector<BoardSquare> _captureSquares, _hintSquares;
    std::optional<BoardSquare> _previousMoveSquare;
    std::array<SquareOverlay, ChessBoardGrid::SquareCount> _placed{};
    std::array<Ref<BoardDecoration>, ChessBoardGrid::SquareCount> _decorations;
    Ref<ChessBoardItemFactory> _factory;
};
