// Shows on the board what a move has earned or cost. The host counts up; what is new since its last message is shown once.
#pragma once
#include "Activity/ChessMessages.h"
#include "Board/ChessBoardGrid.h"
#include "Tasks/Living.h"

#include <array>

class ChessBoardItemFactory;
class ChessPiece;

class ChessPointsFeedback {
public:
    void Initialize(ChessBoardItemFactory& factory);

    // Of a new game, the points so far are only taken note of.
    void BeginGame(int playedMoves);
    // Moves were taken back.
    void Reset(int playedMoves);

    // Celebrates the piece that has just moved, if it has earned something.
    void Celebrate(const ChessPointsDifference& difference, ChessPiece* piece);
    void PlayPointIndicators(const ChessVectaUiStateMessage& message, int playedMoves);

private:
    Ref<ChessBoardItemFactory> _factory;
    int _triggerCount = 0;
    bool _adoptNextTrigger = true;
    struct Counts {
        int Gains = 0, Losses = 0;
    };
    std::array<Counts, ChessBoardGrid::SquareCount> _counts{};
    int _indicatorCount = 0;
    int _baselineMoves = 0;  // points are shown only once more moves than these were played
};
