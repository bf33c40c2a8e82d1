// What the host sends to the board. All squares are the host's: row 0 is the first rank, column 0 the a-file.
// The host knows more than the board uses; the rest is kept so that a message can be written down as it came.
#pragma once
#include "Board/ChessBoardGrid.h"
#include "Records/Members.h"
#include "Records/OrderedMap.h"

#include <map>
#include <memory>
#include <optional>
#include <string>
#include <vector>

// Each kind has its struct below, named Chess, then the kind, then Message: Arrows comes as
// ChessArrowsMessage. A new kind needs both.
enum class ChessActivityMessage { GameState, VectaUiState, IllegalMove, MoveHistoryNavigationState, Arrows, Appearance };

struct ChessCoordinate {
    // Row and Col count from 0, so e4 is row 3, column 4. An untouched coordinate reads as a1, a
    // real square, so absence has to be told by a std::optional around it.
    int Row = 0;
    int Col = 0;
    std::string PositionName;
    std::string SquareColor;

    // Built from Row and Col alone; PositionName isn't consulted, even if it were to disagree.
    BoardSquare Square() const { return {Row, Col}; }
};

// Type and Color stay as the host's words here. ChessWire::TryParseType and TryParseColor turn
// them into enums and give nothing for an unknown word.
struct ChessPieceData {
    std::string Id;
    std::string Type;
    std::string Color;
    std::string FenSymbol;
    bool HasMoved = false;
};

struct ChessMoveType {
    // Compared through ChessWire::IsCastle and IsPromotion, which ignore letter case; a plain ==
    // would not.
    std::string Type;
    std::string PromotionPieceType;
    std::optional<ChessPieceData> RookPiece;
    // Castling moves two pieces. When the king goes from e1 to g1, the rook goes from h1 (row 0,
    // column 7) to f1 (row 0, column 5).
    std::optional<ChessCoordinate> RookPosition;
    std::optional<ChessCoordinate> NewRookPosition;
};

struct ChessMove {
    ChessCoordinate From;
    ChessCoordinate To;
    std::string Color;
    std::string PieceType;
    ChessMoveType MoveType;
    std::string MoveName;
    // In an en passant capture from e5 to d6 the pawn taken stands on d5, so the square to clear
    // isn't the one in To.
    std::optional<ChessPieceData> CapturePiece;
    std::optional<ChessCoordinate> CapturePosition;  // where it isn't the square that the piece moves to
    bool FirstMoveForPiece = false;
    bool IsFromUndo = false;

    // Carries the two squares of the moving piece only. The rook's part in castling, a promotion
    // and a capture have to be read from the move itself.
    BoardMove Squares() const { return {From.Square(), To.Square()}; }
};

struct ChessFen {
    std::string FenString;
    // FEN lists the ranks from the eighth down, so its first group is row 7 in the host's counting
    // and its last is row 0.
    std::string PiecePlacementString;
    std::string ActiveColor;
    bool WhiteCanCastleKingSide = false;
    bool WhiteCanCastleQueenSide = false;
    bool BlackCanCastleKingSide = false;
    bool BlackCanCastleQueenSide = false;
    std::string EnPassantTargetSquare;
    int HalfMoveClock = 0;
    int FullMoveNumber = 0;
};

struct ChessPiecePosition {
    ChessPieceData Piece;
    ChessCoordinate Position;
};

struct ChessBoardStateData {
    // Keyed by piece id and not by square, so finding what stands on a square means walking the
    // entries and comparing Position.
    OrderedMap<std::string, ChessPiecePosition> PieceIdToPosition;
};

struct ChessPointChangeAnimationSetting {
    bool ShouldShowPointChangeAnimation = false;
    bool ShouldAccountForPromotion = false;
};

struct ChessGameSetupModel {
    std::optional<std::string> FenNotation;  // the position in which this game began; tells games apart
    std::vector<ChessMove> MoveHistory;
    bool UserMovesNext = false;
    bool UseStars = false;
    bool CheckForCheck = false;
    bool ShouldAdvanceTurn = false;
    std::optional<ChessPointChangeAnimationSetting> PointChangeAnimationSetting;
    // No value is not the same as 0, which is an index of its own.
    std::optional<int> InitialMoveIndex;
    bool ShouldRecordAccoladeDetails = false;
};

struct ChessKingColorAndSpecialState {
    std::string Color;
    std::string SpecialState;
};

struct ChessGameStateMessage {
    ChessFen Fen;
    ChessBoardStateData ChessBoardState;
    std::optional<ChessGameSetupModel> SetupModel;
    std::string UserColor;
    std::string CurrentPlayer;
    std::vector<ChessMove> MoveHistory;  // oldest first
    std::optional<ChessCoordinate> SelectedPosition;
    // Read these two lists together with SelectedPosition; without a selection there is no square
    // for them to belong to.
    std::vector<ChessMove> ValidMovesForSelectedPosition;
    std::vector<ChessMove> InvalidMovesForSelectedPosition;  // to be shown as illegal
    // SpecialState is a word that ChessWire::TryParseKingState reads as check or checkmate.
    std::optional<ChessKingColorAndSpecialState> KingColorAndSpecialState;
};

struct ChessVectaArtboardConfiguration {
    std::string ArtboardPath;
    std::string InputArtboardPath;
    std::map<std::string, bool> BoolConfiguration;
    std::map<std::string, double> NumberConfiguration;
    std::map<std::string, std::string> TextConfiguration;
};

struct ChessVectaViewModelProperties {
    std::map<std::string, bool> BoolProperties;
    std::map<std::string, float> NumberProperties;
    std::map<std::string, std::string> StringProperties;
    std::vector<std::string> TriggerProperties;
    // Each list holds more of this same struct, so properties can nest to any depth. The vector
    // makes that possible, since a struct can't contain itself by value, and the optional keeps a
    // null list apart from an empty one.
    std::map<std::string, std::optional<std::vector<ChessVectaViewModelProperties>>> ListProperties;
};

struct ChessVectaAssetData {
    std::optional<ChessVectaArtboardConfiguration> ArtboardConfiguration;
    std::vector<ChessVectaArtboardConfiguration> NestedArtboards;
    std::string StateMachineName;
    std::vector<std::string> Triggers;
    std::optional<ChessVectaViewModelProperties> ViewModelProperties;
};

struct ChessPreviousMoveCoordinates {
    // May be missing while To is always there, so check it before using the pair as a move.
    std::optional<ChessCoordinate> From;
    ChessCoordinate To;
};

struct ChessPointsDifference {
    int PointsDifference = 0;
    int TriggerCount = 0;
};

struct ChessVectaUiStateMessage {
    std::optional<ChessVectaAssetData> VectaAssetData;
    int ActivePieceId = 0;
    std::vector<ChessCoordinate> HighlightedSquares;
    bool IsPromoting = false;  // the host waits for the learner's choice
    std::vector<ChessMove> PossibleMoves;
    bool ShowingArrows = false;
    std::vector<ChessCoordinate> DottedSquares;
    ChessPointsDifference PointsDifference;
    // False in a message that was built but not filled in, so the board counts as locked unless
    // the host says otherwise.
    bool IsUserInteractionEnabled = false;
    std::optional<ChessPreviousMoveCoordinates> PreviousMoveCoordinates;
};

struct ChessIllegalMoveMessage {
    std::string Type;
};

struct ChessMoveHistoryNavigationStateMessage {
    std::optional<int> HistoryPosition;  // while the learner looks at an earlier position
    bool CanNavigatePrevious = false;
    bool CanNavigateNext = false;
    // A complete game state and not a list of changes, in the same struct that the GameState
    // message uses.
    ChessGameStateMessage DisplayedGameState;
};

struct ChessArrow {
    ChessCoordinate From;
    ChessCoordinate To;
    std::string Reason;
    bool IsCapture = false;
    std::string ArrowType;
    // Either a name or a number as text: ChessWire::TryParseArrowColor reads both "red" and "2" as
    // Red.
    std::string ArrowColor;
};

struct ChessArrowsMessage {
    std::vector<ChessArrow> Arrows;
};

struct ChessAppearanceMessage {
    bool HasRoundedCorners = false;
};
