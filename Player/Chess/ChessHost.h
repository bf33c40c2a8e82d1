// The host app's part of a chess game: it knows the rules, answers the board, and plays the other side.
#pragma once
#include "Activity/ChessMessages.h"
#include "ChessRules/ChessPosition.h"
#include "Host/ActivityHost.h"

class ChessHost final : public ActivityHost {
public:
    using ActivityHost::ActivityHost;

    // The payload may name a position, {"fen": "…"}, and the learner's color, {"userColor": "BLACK"}. An app that takes its time
    // is {"lateBy": 0.25}, in seconds; with {"echoAfter": 0.5} it says everything twice.
    Json LaunchPayload(Json given, const DeviceState&) override { return _payload = std::move(given); }
    void OnEntered() override;
    void OnWillExit() override;
    void OnKeys(const Input& input) override;
    std::string OnMessageSync(const std::string& json) override;
    std::string Status() const override;
    void See(Engine& engine, Sight& sight) const override;

    const ChessPosition& Position() const { return _position; }
    bool IsLearnerWhite() const { return _learnerIsWhite; }

private:
    using Rules = ChessPosition;
    struct Piece {
        std::string Id;  // stays the same for the whole game
        Rules::Piece Kind;
        bool HasMoved = false;
    };

    template <class Payload>
    void Send(ChessActivityMessage type, const Payload& payload);
    Task<> SendLater(BridgeMessage::Generic message, double seconds);

    void BeginGame();
    void OnPieceSelected(const std::string& square);
    void OnMoveAttempted(const std::string& from, const std::string& to);
    void OnPromotionChosen(const std::string& pieceType);
    void PlayLearnersMove(Rules::Move move);
    void Play(Rules::Move move);
    void MovePieces(Rules::Move move);
    void CountPoints(Rules::Move move);
    void Browse(int moves);
    void ReturnToGame();
    Task<> PlayReply();
    Task<> BeginNextGame();
    Task<> HintWhenIdle();

    bool IsLearnersTurn() const { return _position.IsWhiteToMove() == _learnerIsWhite; }
    bool IsOver() const { return _ending != Rules::Ending::None; }

    ChessGameStateMessage GameState() const;
    ChessMove Describe(Rules::Move move) const;
    ChessPieceData Describe(int square) const;
    std::vector<ChessMove> MovesFrom(int square, const std::vector<Rules::Move>& moves) const;
    void SendUiState(bool isPromoting = false);

    Json _payload;
    Rules _start;
    Rules _position;
    Rules::Ending _ending = Rules::Ending::None;
    bool _learnerIsWhite = true;
    std::map<int, Piece> _pieces;  // by square
    std::vector<ChessMove> _history;
    std::vector<Rules> _earlier;                        // the position before each move
    std::vector<ChessGameStateMessage> _earlierStates;  // the same as the board is told them
    std::optional<int> _browsed;                        // the one of them that is shown instead of the game
    std::optional<int> _selected;
    std::optional<Rules::Move> _promotion;  // the square it came from isn't told again
    std::vector<ChessVectaViewModelProperties> _points;
    std::vector<ChessCoordinate> _hints;
    int _turn = 0;  // tells waits that something has happened meanwhile
};
