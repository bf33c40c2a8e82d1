// The host app's part of a chess game: it knows the rules, answers the board, and plays the other side.
#pragma once
#include "Activity/ChessMessages.h"
#include "ChessRules/ChessPosition.h"
#include "MockHost/DefaultMockResponder.h"

class ChessHost final : public DefaultMockResponder {
public:
    // The payload may name a position, {"fen": "…"}, and the learner's color, {"userColor": "BLACK"}.
    explicit ChessHost(const Json& payload);

protected:
    Task<> OnMessageOnEngioDidEnterActivity() override;
    Task<> OnMessageOnEngioWillExitActivity() override;
    std::string OnMessageSync(const std::string& messageJson) override;

private:
    using Rules = ChessPosition;
    struct Piece {
        std::string Id;  // stays the same for the whole game
        Rules::Piece Kind;
        bool HasMoved = false;
    };

    void BeginGame();
    void OnPieceSelected(const std::string& square);
    void OnMoveAttempted(const std::string& from, const std::string& to);
    void OnPromotionChosen(const std::string& pieceType);
    void PlayLearnersMove(Rules::Move move);
    void Play(Rules::Move move);
    void MovePieces(Rules::Move move);
    void CountPoints(Rules::Move move);
    Task<> PlayReply();
    Task<> BeginNextGame();
    Task<> HintWhenIdle();

    bool IsLearnersTurn() const { return _position.IsWhiteToMove() == _learnerIsWhite; }
    bool IsOver() const { return _position.IsDraw() || _position.IsCheckmate(); }

    ChessGameStateMessage GameState() const;
    ChessMove Describe(Rules::Move move) const;
    ChessPieceData Describe(int square) const;
    std::vector<ChessMove> MovesFrom(int square, const std::vector<Rules::Move>& moves) const;
    void SendUiState(bool isPromoting = false);
    template <class Message>
    void Send(ChessActivityMessage type, const Message& message);

    Rules _start;
    Rules _position;
    bool _learnerIsWhite = true;
    std::map<int, Piece> _pieces;  // by square
    std::vector<ChessMove> _history;
    std::optional<int> _selected;
    std::optional<Rules::Move> _promotion;  // the square it came from isn't told again
    std::vector<ChessVectaViewModelProperties> _points;
    std::vector<ChessCoordinate> _hints;
    int _turn = 0;  // tells waits that something has happened meanwhile
};
