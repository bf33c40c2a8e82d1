#pragma once
#include "Conversation/ConversationScripts.h"
#include "Records/Json.h"

#include <map>
#include <string>
#include <vector>

class Voices;

// One conversation with a scripted character: takes the module's frames and gives the frames to answer.
class ConversationSession {
public:
    ConversationSession(const ConversationScripts& scripts, const Voices& voices) : _scripts(scripts), _voices(voices) {}

    std::vector<std::string> Answer(const std::string& frame);

private:
    void Create(const Json& request);
    void Hear(const Json& event);
    void Recap();
    void Say(const std::vector<ConversationScript::Line>& lines, const ConversationScript::Turn* turn);
    void Say(std::string_view type, std::string_view member, Json content);
    void Fail(int code, std::string message);

    const ConversationScripts& _scripts;
    const Voices& _voices;
    const ConversationScript* _script = nullptr;
    std::size_t _nextTurn = 0;
    std::string _character;
    std::int64_t _requestId = 1, _responseId = 0, _startTimestamp = 0;
    Json::List _history;
    std::map<std::string, int> _heard;  // events by kind
    std::vector<std::string> _answers;
};
