// The board. The host decides everything about the game; the board gets from what it shows to what the host says, and turns what
// the learner does into requests. It never judges a move.
//
//   ChessBoardStatic.cpp              creation, each frame, reset
//   ChessBoardStatic.ApiMessages.cpp  what the host says
//   ChessBoardStatic.Movements.cpp    moves and refusals, played
//   ChessBoardStatic.Input.cpp        what the learner does
//   ChessBoardStatic.Promotion.cpp    a pawn on the last rank
#pragma once
#include "Animation/BoardAnimationHandle.h"
#include "Animation/ChessBoardAnimationRegistry.h"
#include "Board/ChessBoardPieces.h"
#include "Board/ChessBoardState.h"
#include "Board/ChessMoveIndicators.h"
#include "Board/ChessPointsFeedback.h"
#include "Messaging/Event.h"
#include "Scene/Component.h"

class BoardCastlingAnimation;
class ChessBoardArrows;
class ChessBoardItemFactory;
class ChessBoardSurface;
class ChessInputRecognizer;
class ChessPromotionPicker;
class ChessSquareOverlays;
class Clocks;
class Display;

class ChessBoardStatic final : public Component, public IUpdate {
public:
    // All squares are the host's.
    Event<BoardMove> MoveAttempted;
    Event<> BoardTapped;
    Event<BoardSquare> PieceSelected, SelectionCleared, LegalMoveHovered;
    Event<> KingBoomed;
    Event<std::string, BoardSquare> PromotionChosen;

    void IngestGameState(const ChessGameStateMessage& message);
    void IngestVectaUiState(const ChessVectaUiStateMessage& message);
    void IngestIllegalMove(const ChessIllegalMoveMessage& message);
    void IngestMoveHistoryNavigationState(const ChessMoveHistoryNavigationStateMessage& message);
    void IngestArrows(const ChessArrowsMessage& message);
    void IngestAppearance(const ChessAppearanceMessage& message);

    // A fresh board, as if no game had been played yet.
    void ResetBoard();

    void Update() override;

protected:
    void OnCreated() override;
    void OnEnabled() override;
    void OnStarted() override;
    void OnDisabled() override;

private:
    // What the board is about, which decides what a press means.
    enum class Mode {
        Browsing,   // an earlier position is shown; the host is told that the learner wants to go on
        Promoting,  // the learner chooses, or the host has yet to play their choice
        Asking,     // the host has yet to answer a move
        Watching,   // pieces are on their way; a press waits for them
        Waiting,    // it is the other side's turn, or there is no game
        Playing,    // the learner takes pieces and moves them
    };
    Mode CurrentMode() const;

    // What the host says. From here on squares are those of the display, unless a name says otherwise.
    void CatchUp();
    void ShowGame(const ChessGameStateMessage& message);
    void ShowPosition(const ChessGameStateMessage& message);
    void BeginGame(const ChessGameStateMessage& message);
    bool TryPlayAddedMove(const ChessGameStateMessage& message);
    void TakeMoveList(const ChessGameStateMessage& message);
    void SyncPieces(const ChessGameStateMessage& message);
    bool TurnRound(const ChessGameStateMessage& message);  // whether the board was the other way round
    void ApplyPieceStates(const ChessGameStateMessage& message);
    void ApplyVectaUiState(const ChessVectaUiStateMessage& message);
    void HearRefusal(bool isPlain);
    void ShowIndicators();
    ChessMoveLegality GetMoveLegality(BoardSquare from, BoardSquare to) const;
    bool MoveTargetsVisible() const;
    BoardSquare ToDisplay(const ChessCoordinate& square) const { return _coordinates.KmpToDisplay({square.Row, square.Col}); }

    // Motions. What the host says meanwhile waits.
    static constexpr auto StartingFen = "rnbqkbnr/pppppppp/8/8/8/8/PPPPPPPP/RNBQKBNR w KQkq - 0 1";
    using Pieces = std::vector<ChessPiece*>;
    void SetBoard(const std::string& fen);
    void PerformMove(ChessPiece& piece, const ChessMove& move);
    ChessPiece* TryGetCastlingRook(const ChessMove& move) const;
    void ReturnHome(BoardAnimationHandle way);
    CancelToken BeginMotion();
    Task<> Arrive(std::vector<BoardAnimationHandle> ways, Pieces pieces, CancelToken motion);
    Task<> ArriveHome(ChessPiece& piece, BoardAnimationHandle way, CancelToken motion);
    void EndMotion();

    // What the learner does.
    void OnPressed(const Vector3& world);
    void OnReleased(const Vector3& world);
    void OnCancelled();
    void TakeEarlyPress();
    void PressSquare(std::optional<BoardSquare> square);
    void SelectPiece(ChessPiece& piece);
    void DeselectPiece();
    void PutDown();
    void StartDrag();
    void MoveDrag(const Vector3& world);
    void EndDrag(const Vector3& world);
    void TryMovePiece(BoardSquare to, bool wasDropped);
    void EndAttempt();

    // A pawn on the last rank.
    void UpdatePromotion(bool isPromoting);
    void OpenPromotionPicker();
    void OnPromotionPieceChosen(const std::string& pieceType);
    void ReplacePawn(ChessPieceType type);
    void EndPromotion();

    void UpdateRenderRate();

    Ref<ChessInputRecognizer> _input;
    Ref<ChessMoveIndicators> _indicators;
    Ref<ChessSquareOverlays> _overlays;
    Ref<ChessBoardArrows> _arrows;
    Ref<BoardCastlingAnimation> _castling;
    Ref<ChessBoardItemFactory> _itemFactory;
    Ref<ChessPromotionPicker> _promotionPicker;
    Ref<ChessBoardSurface> _surface;
    bool _variableRenderRate = true;
    bool _hideMoveTargetsWithArrows = false;
    PieceDragSettings _drag;

    const Clocks* _clocks = nullptr;
    Display* _display = nullptr;
    ChessBoardAnimationRegistry _animationRegistry;
    ChessBoardGrid _coordinates;
    ChessBoardPieces _pieces{_coordinates};
    ChessPointsFeedback _points;
    ChessBoardState _state;
    std::optional<Lifetime> _motion;      // while pieces are on their way
    BoardAnimationHandle _promotionJump;  // of a pawn into its successor
    bool _hasNews = true;                 // which the picture doesn't show yet

public:
    using Serialised =
        Members<ChessBoardStatic, &ChessBoardStatic::_input, &ChessBoardStatic::_indicators, &ChessBoardStatic::_overlays,
                &ChessBoardStatic::_arrows, &ChessBoardStatic::_castling, &ChessBoardStatic::_itemFactory,
                &ChessBoardStatic::_promotionPicker, &ChessBoardStatic::_surface, &ChessBoardStatic::_variableRenderRate,
                &ChessBoardStatic::_hideMoveTargetsWithArrows, &ChessBoardStatic::_drag>;
};
