#pragma once
#include "Conversation/ConversationScripts.h"
#include "Records/Json.h"

#include <string>
#include <vector>

class Voices;

// The wire side of one conversation: takes the module's frames, lets an ITalk decide what the character says, and gives the
// frames to answer, with voice, word timings and hints.
class ConversationSession {
public:
    ConversationSession(const ConversationScripts& scripts, const Voices& voices) : _scripts(scripts), _voices(voices) {}

    std::vector<std::string> Answer(const std::string& frame);

private:
    void Create(const Json& request);
    void Hear(const Json& event);
    void Recap();
    void Say(TalkTurn turn);
    Json::List HintsOf(const std::string& line) const;
    void Send(std::string_view type, Json content);
    void Fail(int code, std::string message);

    const ConversationScripts& _scripts;
    const Voices& _voices;
    TalkTopic _topic;
    std::unique_ptr<ITalk> _talk;
    std::optional<TalkTurn> _conclusion;
    std::int64_t _requestId = 1, _startTimestamp = 0;
    Json::List _history;
    std::vector<std::string> _answers;
};
