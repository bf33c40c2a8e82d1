#pragma once
#include "Host/KivoWorldActivityMessage.h"
#include "MockHost/DefaultMockResponder.h"

// Plays the host for the world during development: starts it, ends it when it is done, pretends to record, and grades words by
// comparing texts.
class KivoWorldMockResponder : public DefaultMockResponder {
public:
    // The learner comes from the development host's settings; none is built in.
    KivoWorldMockResponder(std::int64_t userId, std::string token) : _userId(userId), _token(std::move(token)) {}

    std::vector<MockMessageButton> MessageButtons() const override;
    BridgeMessage::Lifecycle KivoWorldStartActivityMessage() const;
    static BridgeMessage::Lifecycle KivoWorldEndActivityMessage();

    // The reply, as JSON.
    static std::string GradeSpeechLexeme(const Json& payload);
    static std::string NormalizeForMockGrade(std::string_view text);

protected:
    Task<bool> OnMessageInitialize() override;
    Task<> OnMessageOnSessionCompleted(Json gradingModel, Json trackingData) override;
    Task<> OnMessageOnSessionDismissed(Json trackingData) override;
    Task<std::string> OnMessageSendMessageAsync(std::string messageJson) override;

    void Push(BridgeMessage::Any message);

private:
    const std::int64_t _userId;
    const std::string _token;
};
