// A host without rules, to try the board: kings' steps are legal, two squares away is illegal, and every move is played.
#pragma once
#include "Activity/ChessMessages.h"
#include "Board/ChessBoardGrid.h"
#include "MockHost/DefaultMockResponder.h"

class ChessMockResponder final : public DefaultMockResponder {
public:
    std::vector<MockMessageButton> MessageButtons() const override;

protected:
    Task<bool> OnMessageInitialize() override;
    Task<> OnMessageOnEngioDidEnterActivity() override;
    std::string OnMessageSync(const std::string& messageJson) override;
    Task<> OnMessageDismiss(NativeScreen screen) override;

private:
    void AnswerSelection(const std::string& square);
    void AnswerMove(const std::string& from, const std::string& to);
    ChessGameStateMessage GameState() const;
    void Send(const BridgeMessage::Any& message);

    std::vector<ChessMove> _history;
};
