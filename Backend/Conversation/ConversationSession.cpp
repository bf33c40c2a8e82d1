#include "Conversation/ConversationSession.h"

#include "Voices/Voices.h"
#include "Web/Base64.h"

#include <algorithm>
#include <chrono>
#include <random>

#include <unicode/unistr.h>

namespace {

std::int64_t Now() {
    return std::chrono::duration_cast<std::chrono::milliseconds>(std::chrono::system_clock::now().time_since_epoch()).count();
}

std::string Folded(const std::string& text) {
    std::string folded;
    icu::UnicodeString::fromUTF8(text).foldCase().toUTF8String(folded);
    return folded;
}

Json Message(std::string_view role, std::string_view content) {
    return Json::Object{{"role", Json(role)}, {"content", Json(content)}};
}

// Places of the tokens in the line count UTF-16 units.
Json::List HintsOf(const ConversationScript::Line& line) {
    const auto text = icu::UnicodeString::fromUTF8(line.Text);
    Json::List hints;
    for (const auto& [token, meaning] : line.Hints) {
        const auto sought = icu::UnicodeString::fromUTF8(token);
        const int start = text.indexOf(sought);
        if (start < 0) continue;
        hints.push_back(Json::Object{
            {"rawToken", token}, {"hintContent", meaning}, {"hintStartIndex", start}, {"hintEndIndex", start + sought.length()}});
    }
    return hints;
}

Json::List BoundariesOf(const Speech& speech) {
    Json::List boundaries;
    for (const auto& [token, start, end, offset] : speech.Words)
        boundaries.push_back(Json::Object{{"startIndex", start}, {"endIndex", end}, {"audioOffsetMs", offset}, {"token", token}});
    return boundaries;
}

}  // namespace

std::vector<std::string> ConversationSession::Answer(const std::string& frame) {
    _answers.clear();
    try {
        const Json request = Json::Parse(frame);
        const std::string& type = request["type"].Text();
        ++_heard[type];
        if (type == "createSession")
            Create(request["createSessionRequest"]);
        else if (!_script)
            Fail(409, "The session has not been created");
        else if (type == "transcriptionEvent")
            Hear(request["transcriptionEvent"]);
        else if (type == "endSession")
            Recap();
        else if (type != "ttsEvent" && type != "pushToTalkEvent")
            Fail(400, "The request type is unknown");
    } catch (const JsonError& error) { Fail(400, error.what()); }
    return std::move(_answers);
}

void ConversationSession::Create(const Json& request) {
    const Json& start = request["startRequest"];
    const std::string& language = start["learningLanguage"].Text();
    if (language.empty()) return Fail(422, "The learning language is missing");
    _character = start["worldCharacter"].Text();
    _script = &_scripts.Find(start["kivoworldMetadata"]["resource_id"].Text(), _character, language);
    _nextTurn = 0;
    _startTimestamp = Now();
    _history = {Message("system", "You are " + _character + ", and talk with somebody who learns your language.")};
    Say("sessionCreated", "sessionCreated",
        Json::Object{
            {"sessionId", "session-" + std::to_string(std::random_device()())},
            {"configuration", Json::Object{{"turnDecisionMode", "client"},
                                           {"ttsFormat", "base64-mp3"},
                                           {"pushToTalkEnabled", true},
                                           {"uiConfiguration", Json::Object{{"shouldEnableHintedCaptions", true}}},
                                           {"timeouts", Json::Object{{"requestTimeoutMs", 30000}, {"segmentTimeoutMs", 10000}}},
                                           {"progressionMechanic", "progress_bar"}}}});
    const auto& opening = _script->Turns[_nextTurn++];
    Say(opening.Lines, &opening);
}

void ConversationSession::Hear(const Json& event) {
    if (event["chatHistory"].IsList()) _history = event["chatHistory"].Items();
    ++_requestId;
    _responseId = 0;
    if (_nextTurn >= _script->Turns.size()) return Fail(410, "The conversation is over");

    const auto& turn = _script->Turns[_nextTurn];
    const std::string heard = Folded(event["transcription"].Text());
    const bool isUnderstood =
        turn.Hears.empty() || std::ranges::any_of(turn.Hears, [&](const auto& word) { return heard.contains(Folded(word)); });
    if (!isUnderstood) return Say(_script->Puzzled, nullptr);
    ++_nextTurn;
    if (!turn.Error.empty()) return Fail(500, turn.Error);
    Say(turn.Lines, &turn);
}

void ConversationSession::Recap() {
    const bool isComplete = _nextTurn >= _script->Turns.size();
    Say("recap", "recap", Json::Object{{"isComplete", isComplete}, {"startTimestamp", _startTimestamp}, {"endTimestamp", Now()}});
}

// One reply for each line; when the turn is over, the captions of all of them.
void ConversationSession::Say(const std::vector<ConversationScript::Line>& lines, const ConversationScript::Turn* turn) {
    Json::List captions;
    for (const auto& line : lines) {
        const bool isLast = &line == &lines.back();
        const bool isEnd = isLast && turn && turn->Conclusion;
        const Json anchor = Json::Object{{"requestId", _requestId}, {"responseId", ++_responseId}, {"segmentIndex", 0}};
        const Speech speech = _voices.Say(_character, _script->Language, line.Text);
        _history.push_back(Message("assistant", line.Text));
        Json counts = Json::Object{{std::to_string(_requestId), _heard["transcriptionEvent"]}};
        Json world = Json::Object{{"done", isEnd}};
        if (isEnd) world.Set("conclusion", *turn->Conclusion).Set("conclusionPayload", turn->ConclusionPayload);

        Say("assistantReply", "assistantReply",
            Json::Object{{"anchor", anchor},
                         {"ttsData", EncodeBase64(speech.Mp3)},
                         {"ttsText", line.Text},
                         {"wordBoundaries", BoundariesOf(speech)},
                         {"isLastMessageInTurn", isLast},
                         {"chatHistory", _history},
                         {"sessionUpdates", Json::Object{{"isEnd", isEnd}, {"kivoworldPayload", std::move(world)}}},
                         {"assistantReplyMetadata", Json::Object{{"numReceivedTranscriptionEvent", std::move(counts)}}}});
        captions.push_back(
            Json::Object{{"anchor", anchor}, {"text", line.Text}, {"metadata", Json::Object{{"hints", HintsOf(line)}}}});
    }
    Say("captionsAnnotated", "captionsAnnotated", Json::Object{{"captions", std::move(captions)}});
}

void ConversationSession::Say(std::string_view type, std::string_view member, Json content) {
    _answers.push_back(Json(Json::Object{{"type", Json(type)}, {std::string(member), std::move(content)}}).Print());
}

void ConversationSession::Fail(int code, std::string message) {
    _answers.push_back(Json(Json::Object{{"type", "error"}, {"code", code}, {"message", std::move(message)}}).Print());
}
