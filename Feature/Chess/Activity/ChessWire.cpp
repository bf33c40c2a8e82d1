/*
 * Turns the host's words into the board's enums, and arrow colours back into words. The tables
 * hold their words in the order of the matching enum, so Find can take the index of a hit as the
 * enum's value. Words are compared through Matches in every parser, and a word that fits nowhere
 * gives an empty optional.
 */
#include "Activity/ChessWire.h"

#include "Activity/ChessMessages.h"

#include <algorithm>
#include <charconv>
#include <iterator>
#include <memory>

namespace {

constexpr std::string_view Colors[] = {ChessWire::White, ChessWire::Black};
// Must keep the order of ChessPieceType: "knight" is found at index 2 and becomes the value 2,
// Knight. Swapping two entries would compile and give wrong pieces.
constexpr std::string_view Types[] = {ChessWire::Pawn,   ChessWire::Rook,  ChessWire::Knight,
                                      ChessWire::Bishop, ChessWire::Queen, ChessWire::King};
constexpr std::string_view ArrowColors[] = {ChessWire::Gray, ChessWire::Yellow, ChessWire::Red, ChessWire::Purple,
                                            ChessWire::Blue};

// Changes only a to z and doesn't depend on the locale; other characters have to match exactly.
constexpr char Upper(char letter) { return letter >= 'a' && letter <= 'z' ? static_cast<char>(letter - 'a' + 'A') : letter; }

template <class Value, std::size_t N>
std::optional<Value> Find(const std::string_view (&names)[N], std::string_view wireValue) {
    for (std::size_t i = 0; i < N; ++i)
        if (ChessWire::Matches(wireValue, names[i])) return static_cast<Value>(i);
    return {};
}

}  // namespace

bool ChessWire::Matches(std::string_view wireValue, std::string_view expected) {
    // Lengths must agree too, so "check" doesn't match CHECKMATE as a prefix.
    return std::ranges::equal(wireValue, expected, {}, Upper, Upper);
}

bool ChessWire::IsCastle(const ChessMoveType& type) { return Matches(type.Type, CastleMoveType); }
bool ChessWire::IsPromotion(const ChessMoveType& type) { return Matches(type.Type, PromotionMoveType); }

std::optional<ChessPieceColor> ChessWire::TryParseColor(std::string_view wireValue) {
    return Find<ChessPieceColor>(Colors, wireValue);
}
std::optional<ChessPieceType> ChessWire::TryParseType(std::string_view wireValue) {
    return Find<ChessPieceType>(Types, wireValue);
}

std::optional<ChessKingState> ChessWire::TryParseKingState(std::string_view wireValue) {
    if (Matches(wireValue, Check)) return ChessKingState::Check;
    if (Matches(wireValue, Checkmate)) return ChessKingState::Checkmate;
    return {};
}

std::optional<ChessArrowColor> ChessWire::TryParseArrowColor(std::string_view wireValue) {
    if (const auto named = Find<ChessArrowColor>(ArrowColors, wireValue)) return named;
    int number = -1;
    const char* end = std::to_address(wireValue.end());
    const auto [rest, error] = std::from_chars(std::to_address(wireValue.begin()), end, number);
    // The whole text must be a number within the table: "2" gives Red, while "2x" leaves a rest,
    // "5" is past the end and an empty text is an error.
    if (error != std::errc() || rest != end || number < 0 || number >= static_cast<int>(std::size(ArrowColors))) return {};
    return static_cast<ChessArrowColor>(number);
}

std::string_view ChessWire::ArrowColorName(ChessArrowColor color) {
    const auto index = static_cast<std::size_t>(color);
    // A number cast to the enum may lie outside the table; it reads as gray.
    return index < std::size(ArrowColors) ? ArrowColors[index] : Gray;
}
