// The words in which the host and the board talk. Letter case never matters.
#pragma once
#include <optional>
#include <string_view>

// The values of this enum, of ChessPieceType and of ChessArrowColor serve as indexes into the name
// tables in ChessWire.cpp, so reorder both together.
enum class ChessPieceColor { White, Black };
enum class ChessPieceType { Pawn, Rook, Knight, Bishop, Queen, King };
// None never comes out of TryParseKingState, which answers an unknown word with an empty optional.
enum class ChessKingState { None, Check, Checkmate };
// The host may send these by number as well, from Gray as 0 to Blue as 4, so the order is part of
// the protocol.
enum class ChessArrowColor { Gray, Yellow, Red, Purple, Blue };

struct ChessMoveType;

struct ChessWire {
    static constexpr std::string_view CastleMoveType = "Castle", PromotionMoveType = "Promotion", NormalMoveType = "Normal";
    static constexpr std::string_view White = "WHITE", Black = "BLACK";
    static constexpr std::string_view Pawn = "PAWN", Rook = "ROOK", Knight = "KNIGHT", Bishop = "BISHOP", Queen = "QUEEN",
                                      King = "KING";
    static constexpr std::string_view Check = "CHECK", Checkmate = "CHECKMATE";
    static constexpr std::string_view Gray = "GRAY", Yellow = "YELLOW", Red = "RED", Purple = "PURPLE", Blue = "BLUE";

    // Names within the presentation state.
    static constexpr std::string_view PointIndicatorsList = "point_indicators";
    // These names are keys in maps with ordinary string keys, where letter case does count.
    static constexpr std::string_view PointsTextProperty = "points_db_str";
    static constexpr std::string_view CorrectPointTrigger = "correct_db_trig", IncorrectPointTrigger = "incorrect_db_trig";
    static constexpr std::string_view PawnPromotionTextProperty = "pawn_promotion_db_str";

    // Takes either order of arguments, since both sides are brought to upper case.
    static bool Matches(std::string_view wireValue, std::string_view expected);
    static bool IsCastle(const ChessMoveType& type);
    static bool IsPromotion(const ChessMoveType& type);

    // Nothing for a word that isn't one of them.
    static std::optional<ChessPieceColor> TryParseColor(std::string_view wireValue);
    static std::optional<ChessPieceType> TryParseType(std::string_view wireValue);
    // Gives Check or Checkmate, or nothing.
    static std::optional<ChessKingState> TryParseKingState(std::string_view wireValue);
    // Also by number.
    static std::optional<ChessArrowColor> TryParseArrowColor(std::string_view wireValue);
    // The way back from TryParseArrowColor; it gives the name even if the colour came as a number.
    static std::string_view ArrowColorName(ChessArrowColor color);
};
