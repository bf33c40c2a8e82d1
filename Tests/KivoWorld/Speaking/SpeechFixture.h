// The world with a host that accepts every speech command, and says only what the test lets it say.
#pragma once
#include "Host/KivoWorldActivityCommand.h"
#include "KivoWorld/Fixture/WorldFixture.h"

struct SpeechFixture : WorldFixture {
    using Texts = std::vector<std::string>;

    SpeechFixture() {
        Host->Reply = [this](const Json& message) -> std::optional<std::string> {
            const std::string type = message["type"].Text();
            if (type == KivoWorldActivityCommandType::GradeSpeechLexeme) return GradeReply;
            if (!type.ends_with("Recording")) return {};
            _commands.push_back(type.substr(type.find('.') + 1, type.size() - type.find('.') - 10));
            return CommandReply;
        };
    }
    ~SpeechFixture() override { Host->Reply = nullptr; }  // the world's end cancels a recording

    template <class Payload>
    void HostSays(KivoWorldActivityMessage message, const Payload& payload) {
        Host->Push(BridgeMessage::Generic{ToGenericMessageType(message), ToJson(payload, Dialect::Bridge)});
        Step(4);
    }
    void HostHears(const std::string& text, bool isFinal) {
        HostSays(KivoWorldActivityMessage::SpeechRecognitionTranscription,
                 SpeechRecognitionTranscriptionPayload{.Transcriptions = {text}, .IsFinal = isFinal});
    }

    void HostEnds(SpeechRecognitionEndReason reason) {
        HostSays(KivoWorldActivityMessage::SpeechRecognitionEnded, SpeechRecognitionEndedPayload{reason});
    }

    // "Start", "Finish" and "Cancel", since the last call.
    Texts TakeCommands() {
        Step(4);
        return std::exchange(_commands, {});
    }

    std::string CommandReply = R"({"accepted": true})";
    std::optional<std::string> GradeReply;  // in place of the mock's

private:
    Texts _commands;
};
