// The board. The host decides everything about the game; the board gets from what it shows to what the host says, and turns what
// the learner does into requests. It never judges a move.
//
//   ChessBoardStatic.cpp              creation, each frame, reset
//   ChessBoardStatic.ApiMessages.cpp  what the host says
//   ChessBoardStatic.PieceSync.cpp    which pieces stand where
//   ChessBoardStatic.Movements.cpp    moves, refusals and promotions, played
//   ChessBoardStatic.Input.cpp        what the learner does
//   ChessBoardStatic.Feedback.cpp     points, and how often the board is drawn
#pragma once
#include "Activity/ChessMessages.h"
#include "Activity/ChessWire.h"
#include "Animation/BoardAnimationHandle.h"
#include "Animation/ChessBoardAnimationRegistry.h"
#include "Board/ChessBoardGrid.h"
#include "Board/ChessMoveIndicators.h"
#include "Messaging/Event.h"
#include "Scene/Component.h"

#include <array>
#include <set>
#include <unordered_map>

class BoardCastlingAnimation;
class ChessBoardArrows;
class ChessBoardItemFactory;
class ChessBoardSurface;
class ChessInputRecognizer;
class ChessPiece;
class ChessPromotionPicker;
class ChessSquareOverlays;

struct BoardMove {
    BoardSquare From, To;
    auto operator<=>(const BoardMove& other) const {
        return std::tie(From.Row, From.Col, To.Row, To.Col) <=>
               std::tie(other.From.Row, other.From.Col, other.To.Row, other.To.Col);
    }
    bool operator==(const BoardMove&) const = default;
};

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
    void OnStarted() override;
    void OnDisabled() override;

private:
    enum class InteractionState { Idle, Selected, Dragging };

    // Waits until the running animation has ended; a newer one takes its place.
    struct PendingState {
        ChessGameStateMessage GameState;
        bool PositionOnly = false;  // an earlier position that the learner looks at
        bool PlayingOut = false;    // its last move is the one that is being animated
    };
    struct PieceSyncMove {
        ChessPiece* Piece;
        BoardSquare From, To;
    };
    struct PieceSyncSpawn {
        std::string Id;
        ChessPieceColor Color;
        ChessPieceType Type;
        BoardSquare Square;
    };
    struct PieceKind {
        ChessPieceColor Color;
        ChessPieceType Type;
    };

    // What the host says. From here on squares are those of the display, unless a name says otherwise.
    void ApplyGameState(const ChessGameStateMessage& message);
    void BeginGame(const ChessGameStateMessage& message, const std::optional<std::string>& setupFen);
    bool TryPlayAddedMove(const ChessGameStateMessage& message, const ChessMove& move);
    void ApplySelectionAndPosition(const ChessGameStateMessage& message);
    void ApplyPosition(const ChessGameStateMessage& message);
    bool ApplyTurnAndOrientation(const ChessGameStateMessage& message);  // whether the board was turned round
    void ApplyPieceStates(const ChessGameStateMessage& message);
    void ReportKingState(const ChessGameStateMessage& message);
    void ApplyVectaUiState(const ChessVectaUiStateMessage& message);
    void ApplyPendingHostUpdates();
    bool IsDropStranded() const;
    void ShowIndicators();
    bool IsLearnersMove() const { return _userColor && _userColor == _currentPlayer; }
    bool MoveTargetsVisible() const;
    BoardSquare ToDisplay(const ChessCoordinate& square) const { return _coordinates.KmpToDisplay({square.Row, square.Col}); }

    // Which pieces stand where.
    void SetBoard(const std::string& fen);
    void ClearPieces();
    ChessPiece* PieceAt(BoardSquare square) const {
        return square.IsOnBoard() ? _grid[ChessBoardGrid::IndexOf(square)] : nullptr;
    }
    void SetPieceAt(BoardSquare square, ChessPiece* piece) { _grid[ChessBoardGrid::IndexOf(square)] = piece; }
    void LeaveSquare(BoardSquare square, const ChessPiece& piece);
    ChessPiece* CreatePiece(PieceKind kind, BoardSquare square);
    void RemovePiece(ChessPiece& piece);
    static std::optional<PieceKind> TryPieceForFenChar(const std::string& fenSymbol);
    static bool CanSyncPieces(const ChessBoardStateData& state);
    void SyncPieces(const ChessGameStateMessage& message);
    void PlanSync(const ChessBoardStateData& state);
    void ApplySync();

    // Motions. A routine that was overtaken by a newer one, or by a rebuilt board, only ends.
    int BeginRun();
    bool EndRun(int run);
    void DropSelection();
    void LetGo();
    Task<> RunSyncMoves(int run, std::vector<PieceSyncMove> moves);
    void PerformMove(ChessPiece& piece, const ChessMove& move, bool wasDragged);
    ChessPiece* TryGetCastlingRook(const ChessMove& move) const;
    Task<> ExecuteMove(int run, ChessPiece& piece, BoardSquare from, BoardSquare to, bool wasDragged);
    Task<> ExecuteCastle(int run, ChessPiece& king, ChessPiece& rook, BoardMove kingMove, BoardMove rookMove, bool wasDragged);
    void ShakeBack(ChessPiece& piece, BoardSquare refused);
    Task<> RunShakeBack(int run, ChessPiece& piece, BoardSquare refused);
    void VisualizePromotionMove(ChessPiece& pawn, BoardMove hostMove);
    void PromoteVisualizedPawn(const std::string& pieceType);
    Task<> RunPromotion(int run, ChessPiece& piece);

    // What the learner does.
    void OnPressed(const Vector3& world);
    void OnDragBegan(const Vector3& world);
    void OnDragged(const Vector3& world);
    void OnReleased(const Vector3& world);
    bool RefusesInput() const;
    void SelectPiece(ChessPiece& piece);
    void DeselectPiece();
    void TapWithSelection(std::optional<BoardSquare> square);
    void EndDrag(const Vector3& world);
    void ReportHover(const Vector3& world);
    void TryMovePiece(BoardSquare to);
    void ResolveArmedRefusal();
    void RefuseAttempt();
    void ForgetAttempt() { _moveAttemptPending = _attemptRefusalArmed = false; }
    ChessMoveLegality GetMoveLegality(BoardSquare from, BoardSquare to) const;
    void UpdatePromotion(bool isPromoting);
    void OpenPromotionPicker();
    void ClosePromotionPicker();
    void OnPromotionPieceChosen(const std::string& pieceType);

    // Points and the rate of drawing.
    void PlayPointsFeedback(const ChessVectaUiStateMessage& message);
    void PlayPointIndicators(const ChessVectaUiStateMessage& message);
    void ResetPointIndicators();
    void UpdateRenderRate() const;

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
    float _dragPinHeight = 0.35f;  // a dragged piece hangs from a pin so far above its foot, in heights of the piece
    float _dragSmoothTime = 0.06f, _dragMaxTilt = 15, _dragTiltSmoothTime = 0.1f;

    // The game.
    bool _hasGame = false;
    std::optional<std::string> _lastSetupFen;
    std::optional<ChessPieceColor> _userColor, _currentPlayer;
    int _playedMoveCount = 0;  // of the history, how much the board has caught up with
    bool _checkmated = false;
    ChessKingState _reportedKingState = ChessKingState::None;
    std::optional<ChessGameStateMessage> _liveGameState;
    bool _browsingHistory = false;
    bool _showsEarlierPosition = false;  // until the game itself is applied again, which may wait for an animation
    std::optional<PendingState> _pendingGameState;
    std::optional<ChessVectaUiStateMessage> _pendingVectaUiState;

    // The pieces. They belong to the factory's pools, which live as long as the board.
    ChessBoardAnimationRegistry _animationRegistry;
    ChessBoardGrid _coordinates;
    std::array<ChessPiece*, ChessBoardGrid::SquareCount> _grid{};
    std::vector<ChessPiece*> _active;  // in the order in which they came
    std::unordered_map<std::string, ChessPiece*> _piecesById;
    std::optional<std::string> _currentFen;  // what the board was last built or synchronised to; none while a move is played
    std::set<ChessPiece*> _syncMapped, _syncClaimed;
    std::vector<PieceSyncMove> _syncMoves;
    std::vector<PieceSyncSpawn> _syncSpawns;
    std::vector<ChessPiece*> _syncDespawns;
    int _run = 0, _promotionRun = 0;
    bool _animating = false;  // the host's updates wait meanwhile

    // The learner's hand.
    InteractionState _state = InteractionState::Idle;
    ChessPiece* _selectedPiece = nullptr;
    BoardSquare _origin{0, 0};
    std::optional<std::set<BoardMove>> _legalMoves;  // of the selected piece, the host's squares
    std::set<BoardMove> _illegalMoves;
    bool _pendingDeselect = false;
    bool _isHeld = false;  // from the start of a drag to its release; the state stays Dragging until the host has answered
    bool _moveAttemptPending = false, _attemptRefusalArmed = false;
    std::optional<BoardMove> _lastAttempt;  // the host's squares
    Vector3 _pointerDownWorld{0}, _dragVelocity{0}, _dragSmoothedPos{0}, _dragGrabOffset{0};
    float _dragCurrentTilt = 0;
    BoardSquare _hovered = NoSquare;

    // The promotion.
    bool _isPromoting = false;       // the host asks for it
    bool _promotionPending = false;  // the picker is open
    bool _promotionAnimating = false;
    std::optional<BoardSquare> _promotionSquare;    // the host's
    std::optional<BoardMove> _visualizedPromotion;  // the host's squares; already shown, so not to be played again
    std::string _promotionTitle;

    // The points that were last seen.
    int _pointsTriggerCount = 0;
    bool _adoptNextPointsTrigger = true;
    std::array<int, ChessBoardGrid::SquareCount> _gainCountsBySquare{}, _lossCountsBySquare{};
    int _pointIndicatorCount = 0, _pointIndicatorBaselineMoveCount = 0;

public:
    using Serialised =
        Members<ChessBoardStatic, &ChessBoardStatic::_input, &ChessBoardStatic::_indicators, &ChessBoardStatic::_overlays,
                &ChessBoardStatic::_arrows, &ChessBoardStatic::_castling, &ChessBoardStatic::_itemFactory,
                &ChessBoardStatic::_promotionPicker, &ChessBoardStatic::_surface, &ChessBoardStatic::_variableRenderRate,
                &ChessBoardStatic::_hideMoveTargetsWithArrows, &ChessBoardStatic::_dragPinHeight,
                &ChessBoardStatic::_dragSmoothTime, &ChessBoardStatic::_dragMaxTilt, &ChessBoardStatic::_dragTiltSmoothTime>;
};
