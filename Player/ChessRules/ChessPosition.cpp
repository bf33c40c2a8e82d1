/*
 * Keeps one chess position and the rules that act on it: it reads and writes FEN, lists moves,
 * plays them and tells how a game has ended. PossibleMoves follows how the pieces move, and
 * LegalMoves plays each of those moves through After and drops the ones that leave the mover's
 * king attacked. After works on a copy, so the position it is called on stays as it was. A
 * position doesn't know its past, so GetEnding and TimesIn take the earlier positions from the
 * caller.
 */
#include "ChessRules/ChessPosition.h"

#include <algorithm>
#include <charconv>
#include <cstdlib>
#include <span>
#include <utility>

namespace {

using Kind = ChessPosition::Kind;

struct Step {
    int Row;
    int Column;
};
constexpr Step Straight[] = {{1, 0}, {-1, 0}, {0, 1}, {0, -1}};
constexpr Step Diagonal[] = {{1, 1}, {1, -1}, {-1, 1}, {-1, -1}};
constexpr Step AllAround[] = {{1, 0}, {-1, 0}, {0, 1}, {0, -1}, {1, 1}, {1, -1}, {-1, 1}, {-1, -1}};
constexpr Step Jumps[] = {{2, 1}, {2, -1}, {-2, 1}, {-2, -1}, {1, 2}, {1, -2}, {-1, 2}, {-1, -2}};
constexpr Kind Promotions[] = {Kind::Queen, Kind::Rook, Kind::Bishop, Kind::Knight};
// The index of a letter is the number of its Kind, with the blank at 0 for no piece. FromFen and
// Fen both cast between the two, so the order here and in Kind must stay the same.
constexpr std::string_view Letters = " pnbrqk";

// King and queen share the default; Slides tells them apart. Pawns have their own method and don't
// come here.
constexpr std::span<const Step> StepsOf(Kind kind) {
    switch (kind) {
        case Kind::Knight:
            return Jumps;
        case Kind::Bishop:
            return Diagonal;
        case Kind::Rook:
            return Straight;
        default:
            return AllAround;
    }
}
constexpr bool Slides(Kind kind) { return kind == Kind::Bishop || kind == Kind::Rook || kind == Kind::Queen; }
constexpr bool OnBoard(int row, int column) { return row >= 0 && row < 8 && column >= 0 && column < 8; }

// The square reached by a step, or -1 beyond the edge.
int Reach(int square, Step step) {
    // Row and column are added apart, because a sum of square numbers would wrap around the edge:
    // h1 is 7, and 7 + 1 is a2.
    const int row = ChessPosition::Row(square) + step.Row, column = ChessPosition::Column(square) + step.Column;
    return OnBoard(row, column) ? ChessPosition::Square(row, column) : -1;
}

// Cuts the next field off the caller's text. At the end of the text it returns an empty field, so
// a FEN may stop early.
std::string_view NextField(std::string_view& text) {
    text.remove_prefix(std::min(text.find_first_not_of(' '), text.size()));
    const auto field = text.substr(0, text.find(' '));
    text.remove_prefix(field.size());
    return field;
}

// from_chars leaves the number alone when it can't read one, so "-" or an empty field gives the
// fallback.
int NumberOr(std::string_view text, int otherwise) {
    int number = otherwise;
    std::from_chars(text.data(), text.data() + text.size(), number);
    return number;
}

}  // namespace

ChessPosition ChessPosition::Start() { return *FromFen("rnbqkbnr/pppppppp/8/8/8/8/PPPPPPPP/RNBQKBNR w KQkq - 0 1"); }

// Returns nothing when the board field is malformed or a side hasn't exactly one king. The later
// fields are read leniently and never refuse the text.
std::optional<ChessPosition> ChessPosition::FromFen(std::string_view fen) {
    ChessPosition position;
    // FEN starts at the eighth rank. The column counts the squares filled so far, so a full rank
    // ends at 8.
    int row = 7, column = 0;
    for (const char letter : NextField(fen)) {
        if (letter == '/') {
            if (column != 8 || --row < 0) return {};
            column = 0;
        } else if (letter >= '1' && letter <= '8') {
            column += letter - '0';
        } else {
            const bool white = letter >= 'A' && letter <= 'Z';
            const auto kind = Letters.find(white ? static_cast<char>(letter + ('a' - 'A')) : letter);
            // The column is tested before the write below, which would otherwise run into the next
            // rank or off the board.
            if (kind == std::string_view::npos || kind == 0 || column > 7) return {};
            position._board[Square(row, column++)] = {static_cast<Kind>(kind), white};
        }
        if (column > 8) return {};
    }
    if (row != 0 || column != 8) return {};
    // KingOf, and with it the test for legal moves, relies on there being one king of each color.
    for (const bool white : {true, false})
        if (std::ranges::count(position._board, Piece{Kind::King, white}) != 1) return {};

    position._white = NextField(fen) != "b";
    // The bits follow the order of the letters: K is 1, Q is 2, k is 4 and q is 8. Fen writes them
    // back in the same order.
    for (const char letter : NextField(fen))
        if (const auto right = std::string_view("KQkq").find(letter); right != std::string_view::npos)
            position._castles |= 1 << right;
    // With Black to move, "e3" is row 2 and needs a white pawn on e4, row 3. A target that doesn't
    // fit is dropped.
    const auto target = NextField(fen);
    // Only behind a pawn that can be taken there.
    if (const int row = position._white ? 5 : 2; target.size() == 2 && target[1] - '1' == row && OnBoard(row, target[0] - 'a'))
        if (position._board[Square(position._white ? 4 : 3, target[0] - 'a')] == Piece{Kind::Pawn, !position._white})
            position._enPassant = Square(row, target[0] - 'a');
    position._quietMoves = NumberOr(NextField(fen), 0);
    position._number = NumberOr(NextField(fen), 1);
    return position;
}

std::string ChessPosition::Fen() const {
    std::string fen;
    for (int row = 7; row >= 0; --row) {
        int empty = 0;
        // Writes a run of empty squares and resets it. It is needed before each piece and at the
        // end of a rank: "4P3" takes one call for the 4 and one for the 3.
        const auto flush = [&] {
            if (empty) fen += static_cast<char>('0' + std::exchange(empty, 0));
        };
        for (int column = 0; column < 8; ++column) {
            const Piece piece = At(Square(row, column));
            if (!piece) {
                ++empty;
                continue;
            }
            flush();
            const char letter = Letters[static_cast<int>(piece.Type)];
            fen += piece.White ? static_cast<char>(letter - ('a' - 'A')) : letter;
        }
        flush();
        if (row) fen += '/';
    }
    fen += _white ? " w " : " b ";
    for (int right = 0; right < 4; ++right)
        if (_castles & (1 << right)) fen += "KQkq"[right];
    if (!_castles) fen += '-';
    fen += ' ';
    if (_enPassant == NoSquare)
        fen += '-';
    else
        (fen += static_cast<char>('a' + Column(_enPassant))) += static_cast<char>('1' + Row(_enPassant));
    return fen + ' ' + std::to_string(_quietMoves) + ' ' + std::to_string(_number);
}

// The moves may leave the mover's own king in check, or even take the other king; LegalMoves sorts
// out the former.
std::vector<ChessPosition::Move> ChessPosition::PossibleMoves() const {
    std::vector<Move> moves;
    moves.reserve(48);
    for (int from = 0; from < 64; ++from) {
        const Piece piece = _board[from];
        if (!piece || piece.White != _white) continue;
        if (piece.Type == Kind::Pawn) {
            AddPawnMoves(from, moves);
            continue;
        }
        // Walks each direction until something stops it. An own piece ends the walk before its
        // square, an enemy piece after it, and kings and knights take one step only.
        for (const Step step : StepsOf(piece.Type))
            for (int to = Reach(from, step); to >= 0; to = Reach(to, step)) {
                if (_board[to] && _board[to].White == _white) break;
                moves.push_back({static_cast<std::uint8_t>(from), static_cast<std::uint8_t>(to)});
                if (_board[to] || !Slides(piece.Type)) break;
            }
        if (piece.Type == Kind::King) AddCastles(from, moves);
    }
    return moves;
}

void ChessPosition::AddPawnMoves(int from, std::vector<Move>& moves) const {
    const int forward = _white ? 1 : -1;
    const auto add = [&](int to) {
        const Move move{static_cast<std::uint8_t>(from), static_cast<std::uint8_t>(to)};
        // A pawn that reaches the last row gives four moves, one for each piece it may become.
        if (Row(to) != 0 && Row(to) != 7) return moves.push_back(move);
        for (const Kind kind : Promotions) moves.push_back({move.From, move.To, kind});
    };
    // The double step is tried only when the single one is free, so no pawn jumps over a piece.
    // The row is tested before the second square is read, since that is -1 for a pawn about to
    // promote.
    if (const int one = Reach(from, {forward, 0}); one >= 0 && !_board[one]) {
        add(one);
        const int two = Reach(one, {forward, 0});
        if (Row(from) == (_white ? 1 : 6) && !_board[two]) add(two);
    }
    for (const int side : {-1, 1})
        if (const int to = Reach(from, {forward, side});
            to >= 0 && (to == _enPassant || (_board[to] && _board[to].White != _white)))
            add(to);
}

void ChessPosition::AddCastles(int from, std::vector<Move>& moves) const {
    // Also rules out castling while in check.
    if (from != Square(_white ? 0 : 7, 4) || IsAttacked(from, !_white)) return;
    const auto free = [&](int to) { return !_board[to]; };
    // The rook is looked for as well, because FromFen takes the rights as written without
    // comparing them with the board.
    const auto rook = [&](int at) { return _board[at] == Piece{Kind::Rook, _white}; };
    // The king may neither stand in check nor pass through one; where it arrives is checked with every other move.
    if ((_castles & (_white ? WhiteShort : BlackShort)) && rook(from + 3) && free(from + 1) && free(from + 2) &&
        !IsAttacked(from + 1, !_white))
        moves.push_back({static_cast<std::uint8_t>(from), static_cast<std::uint8_t>(from + 2)});
    // All three squares between king and rook must be empty, but the one next to the rook may be
    // attacked, as the king doesn't cross it.
    if ((_castles & (_white ? WhiteLong : BlackLong)) && rook(from - 4) && free(from - 1) && free(from - 2) && free(from - 3) &&
        !IsAttacked(from - 1, !_white))
        moves.push_back({static_cast<std::uint8_t>(from), static_cast<std::uint8_t>(from - 2)});
}

// Trying each move on a copy covers pins, answers to check and en passant without rules of their
// own. The king is looked up after the move, since it may be the piece that moved.
std::vector<ChessPosition::Move> ChessPosition::LegalMoves() const {
    auto moves = PossibleMoves();
    std::erase_if(moves, [this](Move move) {
        const auto after = After(move);
        return after.IsAttacked(after.KingOf(_white), !_white);
    });
    return moves;
}

// Expects a move from PossibleMoves and doesn't test it. The questions about the move are asked of
// this position, not of the half-changed copy.
ChessPosition ChessPosition::After(Move move) const {
    ChessPosition next = *this;
    const Piece piece = _board[move.From];
    next._quietMoves = piece.Type == Kind::Pawn || IsCapture(move) ? 0 : _quietMoves + 1;
    next._number += !_white;
    next._white = !_white;
    next._enPassant = NoSquare;

    next._board[move.From] = {};
    next._board[move.To] = {move.Promotion == Kind::None ? piece.Type : move.Promotion, piece.White};
    // The pawn taken en passant stands beside the start, not on the target: e5 takes on d6 and d5
    // is cleared.
    if (IsEnPassant(move)) next._board[Square(Row(move.From), Column(move.To))] = {};
    // Two rows are 16 squares apart: e2 is 12 and e4 is 28, so the target between them is 20, e3.
    if (piece.Type == Kind::Pawn && std::abs(move.From - move.To) == 16) next._enPassant = (move.From + move.To) / 2;
    if (IsCastle(move)) {
        const bool isShort = move.To > move.From;
        // The rook lands on the inner side of the king: from h1 to f1 when the king goes to g1,
        // from a1 to d1 when it goes to c1.
        next._board[isShort ? move.To - 1 : move.To + 1] = std::exchange(next._board[isShort ? move.To + 1 : move.To - 2], {});
    }
    // A right is lost as soon as its king or rook leaves, or its rook is taken.
    for (const int square : {int(move.From), int(move.To)}) switch (square) {
            // Both ends of the move count, so a rook that takes from h1 to h8, 7 to 63, ends the
            // short castling of both sides.
            case 4:
                next._castles &= ~(WhiteShort | WhiteLong);
                break;
            case 60:
                next._castles &= ~(BlackShort | BlackLong);
                break;
            case 7:
                next._castles &= ~WhiteShort;
                break;
            case 0:
                next._castles &= ~WhiteLong;
                break;
            case 63:
                next._castles &= ~BlackShort;
                break;
            case 56:
                next._castles &= ~BlackLong;
                break;
            default:
                break;
        }
    return next;
}

// Looks outward from the square for pieces that could reach it. What stands on the square itself
// doesn't matter.
bool ChessPosition::IsAttacked(int square, bool byWhite) const {
    // A white pawn attacks upwards, so it is looked for one row below.
    for (const int side : {-1, 1})
        if (const int from = Reach(square, {byWhite ? -1 : 1, side}); from >= 0 && _board[from] == Piece{Kind::Pawn, byWhite})
            return true;
    for (const Step step : Jumps)
        if (const int from = Reach(square, step); from >= 0 && _board[from] == Piece{Kind::Knight, byWhite}) return true;
    for (const Step step : AllAround) {
        const Kind slider = step.Row && step.Column ? Kind::Bishop : Kind::Rook;
        // True for the first step only, the sole distance at which a king attacks.
        bool near = true;
        for (int from = Reach(square, step); from >= 0; from = Reach(from, step), near = false) {
            const Piece piece = _board[from];
            if (!piece) continue;
            if (piece.White == byWhite &&
                (piece.Type == slider || piece.Type == Kind::Queen || (near && piece.Type == Kind::King)))
                return true;
            // The first piece met shields the square from whatever stands behind it.
            break;
        }
    }
    return false;
}

// Gives 64, past the last square, when that king is gone.
int ChessPosition::KingOf(bool white) const {
    return static_cast<int>(std::ranges::find(_board, Piece{Kind::King, white}) - _board.begin());
}

// The order matters: a mate on the hundredth quiet move is still a mate.
ChessPosition::Ending ChessPosition::GetEnding(const std::vector<ChessPosition>& earlier) const {
    if (LegalMoves().empty()) return IsCheck() ? Ending::Checkmate : Ending::Stalemate;
    // Counts the moves of both sides, so 100 is fifty each.
    if (_quietMoves >= 100) return Ending::FiftyMoves;
    // Two earlier ones and this make three, so the list must not hold the current position.
    if (TimesIn(earlier) >= 2) return Ending::Repetition;
    int minor = 0;
    bool canMate = false;
    for (const Piece piece : _board) {
        minor += piece.Type == Kind::Knight || piece.Type == Kind::Bishop;
        canMate |= piece.Type == Kind::Pawn || piece.Type == Kind::Rook || piece.Type == Kind::Queen;
    }
    // Knights and bishops of both sides are counted together: a single one is too few, but one
    // bishop each makes 2 and the game goes on.
    return canMate || minor > 1 ? Ending::None : Ending::TooFewPieces;
}

// The move counters are left out, since they would keep repeated positions from ever matching.
int ChessPosition::TimesIn(const std::vector<ChessPosition>& earlier) const {
    return int(std::ranges::count_if(earlier, [this](const ChessPosition& other) {
        return other._white == _white && other._castles == _castles && other._enPassant == _enPassant && other._board == _board;
    }));
}
