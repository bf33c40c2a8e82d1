/*
 * Pins the JSON of video call messages in both directions. Requests are compared as whole strings
 * or fragments, so member names, their order and explicit nulls all count. Responses go through
 * Read, which parses a frame and takes out the message type the test expects; the tests then look
 * at defaults and at kinds the reader doesn't know.
 */
#include "Conversation/VideoCallRequests.h"
#include "Conversation/VideoCallResponses.h"
#include "Support/KeptLog.h"

#include <gtest/gtest.h>

namespace {

template <class T>
T Read(const std::string& frame) {
    // Both value() and std::get throw when there is no message or one of another type, so a frame
    // that is read wrongly fails its test.
    return std::get<T>(ReadResponse(frame).value());
}

TEST(VideoCallMessageTests, RequestsAreWrittenWordForWord) {
    // These values are given by position and follow the order of the fields: 7 is the user, "es"
    // the language learned, "en" the one learned from, and 1, 1 the section index and request id.
    // Title and shop items are left unset and written as null, not left out.
    const StartVideoCallRequest start{
        7, "es", "en", "mirra", "Europe/Paris", 1, 1, "here", {.ResourceId = "r", .QuestType = "Relay"}};
    EXPECT_EQ(
        WriteRequest(CreateSessionMessage{{{.PushToTalkAvailable = true}, start}}),
        R"({"type":"createSession","createSessionRequest":{"capabilities":{"transcriptionsAvailable":false,)"
        R"("audioPlaybackFormats":[],"audioRecordingFormats":[],"pushToTalkAvailable":true,"hintedCaptionsAvailable":false},)"
        R"("startRequest":{"userId":7,"learningLanguage":"es","fromLanguage":"en","worldCharacter":"mirra",)"
        R"("timezone":"Europe/Paris","sectionIndex":1,"requestId":1,"callOrigin":"here",)"
        R"("kivoworldMetadata":{"resource_id":"r","title":null,"quest_type":"Relay","shop_items":null,)"
        R"("use_stage_resources":false}}}})");
    EXPECT_EQ(WriteRequest(EndSessionMessage{{"id", {1, 2, 3}, {{"user", "hi"}}}}),
              R"({"type":"endSession","endSessionRequest":{"sessionId":"id","anchor":{"requestId":1,"responseId":2,)"
              R"("segmentIndex":3},"chatHistory":[{"role":"user","content":"hi"}]}})");
}

TEST(VideoCallMessageTests, ResponsesKeepTheirDefaults) {
    // The type stands after the payload here, so the reader can't count on meeting it first.
    const auto reply = *Read<AssistantReplyMessage>(
                            R"({"assistantReply":{"sessionUpdates":{"kivoworldPayload":{"done":true}},"ttsText":"¡Hola!",
                                "assistantReplyMetadata":{"numReceivedTtsEvent":{"3":4}}},"type":"assistantReply"})")
                            .AssistantReply;
    // The payload has no conclusion, which must read as -1 and not as 0.
    EXPECT_EQ(reply.SessionUpdates->KivoworldPayload->Conclusion, -1);
    // JSON keys are strings; "3" becomes the number 3 in the map.
    EXPECT_EQ(reply.AssistantReplyMetadata->NumReceivedTtsEvent.at(3), 4);
    EXPECT_FALSE(reply.Anchor);
    EXPECT_TRUE(Read<CaptionsAnnotatedMessage>(R"({"type":"captionsAnnotated","captionsAnnotated":{}})")
                    .CaptionsAnnotated->Captions.empty());
    EXPECT_EQ(Read<UnknownMessage>(R"({"type":"unknown"})").MessageType, "unknown");
    // The mechanic may come as its name or as its number, and both give the same value.
    for (const auto* mechanic : {R"("xp_goal")", "1"}) {
        const auto session = Read<SessionCreatedMessage>(
            R"({"type":"sessionCreated","sessionCreated":{"configuration":{"ttsFormat":"base64-opus","progressionMechanic":)" +
            std::string(mechanic) + "}}}");
        EXPECT_EQ(session.SessionCreated->Configuration->ProgressionMechanic, ProgressionMechanic::XpGoal);
        EXPECT_EQ(session.SessionCreated->Configuration->AudioFormat, VideoCallAudioFormat::Base64Opus);
    }
}

TEST(VideoCallMessageTests, AnimationInputsOfANewKindKeepTheirName) {
    KeptLog log;
    const auto inputs = Read<AssistantReplyMessage>(
                            R"({"type":"assistantReply","assistantReply":{"animationSequence":{"type":"wave","inputs":[
                                {"type":"number","name":"speed","value":0.5},{"name":"jump","type":"color"}]}}})")
                            .AssistantReply->AnimationSequence->Inputs;
    EXPECT_EQ(std::get<AnimationInputNumber>(inputs.at(0)).Value, 0.5f);
    // No input type is called "color", so the entry falls back to the plain AnimationInput. It
    // keeps its name and its place in the list, and one error is logged.
    EXPECT_EQ(std::get<AnimationInput>(inputs.at(1)).Name, "jump");
    EXPECT_EQ(log.TakeErrors().size(), 1u);
    // Written back, the fallback input carries its own type name in place of "color"; the known
    // one is unchanged.
    EXPECT_TRUE(WriteRequest(EndSessionMessage{{"id", {}, {{"assistant", "hi", {{"wave", inputs}}}}}})
                    .contains(R"([{"type":"number","name":"speed","value":0.5},)"
                              R"({"type":"VideoCallChatMessageAnimationInput","name":"jump"}])"));
}

}  // namespace
