#include "Conversation/ConversationSession.h"

#include "Records/Record.h"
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

Json Message(std::string_view role, std::string_view content) {
    return Json::Object{{"role", Json(role)}, {"content", Json(content)}};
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
        if (type == "createSession")
            Create(request["createSessionRequest"]);
        else if (!_talk)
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
    const Json& about = start["kivoworldMetadata"];
    _topic = {.Node = about["title"].Text(),
              .ResourceId = about["resource_id"].Text(),
              .Character = start["worldCharacter"].Text(),
              .Language = start["learningLanguage"].Text(),
              .Menu = FromJson<std::optional<std::vector<MenuItem>>>(about["shop_items"])};
    if (_topic.Language.empty()) return Fail(422, "The learning language is missing");

    _talk = _scripts.Begin(_topic);
    _conclusion.reset();
    _startTimestamp = Now();
    _history = {Message("system", "You are " + _topic.Character + ". The learner's goal: " + _talk->Goal())};
    Send("sessionCreated",
         Json::Object{
             {"sessionId", "session-" + std::to_string(std::random_device()())},
             {"configuration", Json::Object{{"turnDecisionMode", "client"},
                                            {"ttsFormat", "base64-mp3"},
                                            {"pushToTalkEnabled", true},
                                            {"uiConfiguration", Json::Object{{"shouldEnableHintedCaptions", true}}},
                                            {"timeouts", Json::Object{{"requestTimeoutMs", 30000}, {"segmentTimeoutMs", 10000}}},
                                            {"progressionMechanic", "progress_bar"}}}});
    Say(_talk->Open());
}

// A learner who gave up waiting for the conclusion speaks again, and gets it once more.
void ConversationSession::Hear(const Json& event) {
    if (event["chatHistory"].IsList()) _history = event["chatHistory"].Items();
    ++_requestId;
    const TalkTurn turn = _conclusion ? *_conclusion : _talk->Hear(SpokenText(event["transcription"].Text()));
    if (!turn.Error.empty()) return Fail(500, turn.Error);
    if (turn.Conclusion) _conclusion = turn;
    Say(turn);
}

void ConversationSession::Recap() {
    Send("recap",
         Json::Object{{"isComplete", _conclusion.has_value()}, {"startTimestamp", _startTimestamp}, {"endTimestamp", Now()}});
}

// One reply for each line; when the turn is over, the captions of all of them.
void ConversationSession::Say(TalkTurn turn) {
    if (turn.Lines.empty()) turn.Lines = {"Mmm."};  // it takes a message to end a turn
    Json::List captions;
    for (const std::string& line : turn.Lines) {
        const bool isLast = &line == &turn.Lines.back(), isEnd = isLast && turn.Conclusion;
        const Json anchor = Json::Object{{"requestId", _requestId}, {"responseId", captions.size() + 1}, {"segmentIndex", 0}};
        const Speech speech = _voices.Say(_topic.Character, _topic.Language, line);
        _history.push_back(Message("assistant", line));
        Json world = Json::Object{{"done", isEnd}};
        if (isEnd) world.Set("conclusion", *turn.Conclusion).Set("conclusionPayload", turn.ConclusionPayload);
        Send("assistantReply",
             Json::Object{{"anchor", anchor},
                          {"ttsData", EncodeBase64(speech.Mp3)},
                          {"ttsText", line},
                          {"wordBoundaries", BoundariesOf(speech)},
                          {"isLastMessageInTurn", isLast},
                          {"chatHistory", _history},
                          {"sessionUpdates", Json::Object{{"isEnd", isEnd}, {"kivoworldPayload", std::move(world)}}}});
        captions.push_back(
            Json::Object{{"anchor", anchor}, {"text", line}, {"metadata", Json::Object{{"hints", HintsOf(line)}}}});
    }
    Send("captionsAnnotated", Json::Object{{"captions", std::move(captions)}});
}

// Places in the line count UTF-16 units.
Json::List ConversationSession::HintsOf(const std::string& line) const {
    const auto text = icu::UnicodeString::fromUTF8(line);
    std::vector<std::string> unknown;
    Json::List hints;
    for (const NarrelHint& hint : _scripts.FindHints(line, _topic, unknown)) {
        const auto token = icu::UnicodeString::fromUTF8(hint.Token);
        int start = text.indexOf(token);
        for (int i = 1; i < hint.Occurrence; ++i) start = text.indexOf(token, start + token.length());
        hints.push_back(Json::Object{{"rawToken", hint.Token},
                                     {"hintContent", hint.Translation},
                                     {"hintStartIndex", start},
                                     {"hintEndIndex", start + token.length()}});
    }
    return hints;
}

// The content's member is named like the type.
void ConversationSession::Send(std::string_view type, Json content) {
    _answers.push_back(Json(Json::Object{{"type", Json(type)}, {std::string(type), std::move(content)}}).Print());
}

void ConversationSession::Fail(int code, std::string message) {
    _answers.push_back(Json(Json::Object{{"type", "error"}, {"code", code}, {"message", std::move(message)}}).Print());
}
