// What the board is in the middle of. Whatever lasts is an object that is there as long as it does; what the learner may do
// follows from them, see ChessBoardStatic::CurrentMode().
#pragma once
#include "Activity/ChessMessages.h"
#include "Activity/ChessWire.h"
#include "Board/PieceDrag.h"

#include <limits>

struct ChessBoardState {
    static constexpr double Never = std::numeric_limits<double>::infinity();
    // After which a host won't answer any more.
    static constexpr double SilenceSeconds = 5;
    // A host may answer late, and twice. For so long, what sounds like a refusal may belong to something earlier.
    static constexpr double DoubtSeconds = 0.75;
    using GameState = std::shared_ptr<const ChessGameStateMessage>;

    // The game as far as the board has caught up with it.
    struct CurrentGame {
        std::optional<std::string> SetupFen;  // tells games apart
        std::optional<ChessPieceColor> UserColor, CurrentPlayer;
        int PlayedMoves = 0;
        bool IsShown = true;  // false from a look at an earlier position until the pieces are back
    };
    // The finger that is down.
    struct Press {
        Vector3 At;
        double Time;
        bool IsEarly = false;  // it came while no piece could be taken, and still may take one
    };
    // The piece that the learner has taken.
    struct Selection {
        ChessPiece* Piece;
        bool IsNew = true;           // by the press that still lasts
        bool EndsOnRelease = false;  // the present press is its second
        std::optional<PieceDrag> Drag;
    };
    // What the host has last said of a piece's moves.
    struct MoveList {
        BoardSquare From;
        std::vector<BoardSquare> Legal, Illegal;
    };
    // A move that the learner has asked for. The piece lies where it was dropped until the host has answered.
    struct MoveAttempt {
        BoardMove Move;
        double EndTime;  // when the piece goes home if the move hasn't been played
        bool WasDropped = false;
        bool IsRefused = false;
    };
    // A pawn that the board shows on the last rank already, although the host has yet to play the move.
    struct Promotion {
        BoardMove Move;
        double EndTime = Never;  // when the pawn goes back
        bool IsChosen = false;
    };

    GameState Live;           // what the host said last of the game
    GameState Browsed;        // the earlier position that the learner looks at
    bool HasWaiting = false;  // one of them came while pieces were on their way
    std::optional<ChessVectaUiStateMessage> WaitingUiState;
    std::optional<CurrentGame> Game;
    ChessKingState KingState = ChessKingState::None;

    // The squares of these are the host's.
    std::optional<MoveList> Moves;
    std::optional<MoveAttempt> Attempt;  // of the selected piece
    std::optional<Promotion> Promoting;
    std::string PromotionTitle;
    double LastRefusal = -Never;

    std::optional<Press> Finger;
    std::optional<Selection> Selected;
};
