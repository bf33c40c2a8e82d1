// The words in which pieces and their widgets talk. The numbers are the widgets' own and don't follow our enums.
#pragma once
#include "Activity/ChessWire.h"

#include <optional>
#include <string_view>

namespace ChessPieceArtboard {
inline constexpr std::string_view DarkMode = "dark_mode_db_bool";
inline constexpr std::string_view PieceColorMode = "piece_color_mode_db_num";
inline constexpr std::string_view PieceType = "piece_type_db_num";
inline constexpr std::string_view KingMode = "king_mode_db_num";
inline constexpr std::string_view PromoteToRook = "promote_to_rook_db_trig";
inline constexpr std::string_view PromoteToKnight = "promote_to_knight_db_trig";
inline constexpr std::string_view PromoteToBishop = "promote_to_bishop_db_trig";
inline constexpr std::string_view PromoteToQueen = "promote_to_queen_db_trig";
inline constexpr std::string_view WrongMove = "wrong_move_db_trig";

// Anything but White becomes 0, so Black is 0.
constexpr float ToColorMode(ChessPieceColor color) { return color == ChessPieceColor::White ? 1 : 0; }
// Passes on the enum's own number, so reordering ChessPieceType changes what widgets receive.
constexpr float ToPieceType(ChessPieceType type) { return static_cast<float>(type); }
// Check gives 1 and Checkmate 3. Other states, None included, give 0, and so would a state added
// to the enum without a number here.
constexpr float ToKingMode(ChessKingState state) {
    return state == ChessKingState::Check ? 1 : state == ChessKingState::Checkmate ? 3 : 0;
}

// Rook, Knight, Bishop and Queen have a trigger; for the rest, such as Pawn, the result is empty
// and must be checked before use. The view points at a constant, so it stays valid.
constexpr std::optional<std::string_view> TryGetPromotionTrigger(ChessPieceType type) {
    switch (type) {
        case ChessPieceType::Rook:
            return PromoteToRook;
        case ChessPieceType::Knight:
            return PromoteToKnight;
        case ChessPieceType::Bishop:
            return PromoteToBishop;
        case ChessPieceType::Queen:
            return PromoteToQueen;
        default:
            return {};
    }
}
}  // namespace ChessPieceArtboard
