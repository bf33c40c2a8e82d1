/*
 * Pins the JSON exchanged with the host, comparing written records as whole texts, so that a
 * renamed, reordered or missing field shows up at once.
 */
#include "Host/KivoWorldActivityCommand.h"
#include "Host/KivoWorldActivityMessage.h"

#include <gtest/gtest.h>

namespace {

// A command without a payload still writes it as null, and empty texts, lists and zeros are
// written out instead of being left away. The session payload carries version 3 without being
// told.
TEST(HostMessages, CommandsTravelWithOnlyWhatTheyHave) {
    const auto text = [](const auto& record) { return WriteRecord(record, Dialect::Bridge); };
    EXPECT_EQ(text(KivoWorldActivityCommand{KivoWorldActivityCommandType::QuestCompleted}),
              R"({"type":"KivoWorldActivityMessage.QuestCompleted","payload":null})");
    EXPECT_EQ(text(GradeSpeechLexemeCommandPayload{}), R"({"transcriptions":[],"targetWord":"","isPhrasal":false})");
    EXPECT_EQ(text(KivoWorldSessionEndPayload{}),
              R"({"version":3,"completionId":"","userId":0,"courseId":"","dayId":"","xp":0,"wordsUsed":0,"tasksCompleted":0,)"
              R"("totalTasks":0,"sessionTimeTaken":0.0})");
}

// Fields that a reply leaves out do not stop it from being read: without "error" the error stays
// unset, and "timedOut" maps to its enum value.
TEST(HostMessages, RepliesAndPayloadsAreRead) {
    const auto grade = ReadRecord<GradeSpeechLexemeResult>(R"({"accepted":true,"isCorrect":true,"matchedPronunciation":"hola"})",
                                                           Dialect::Bridge);
    EXPECT_TRUE(grade.Accepted && grade.IsCorrect);
    EXPECT_EQ(grade.MatchedPronunciation, "hola");
    using Heard = SpeechRecognitionTranscriptionPayload;
    EXPECT_EQ(ReadRecord<Heard>(R"({"error":"timedOut"})", Dialect::Bridge).Error, SpeechRecognitionTranscriptionError::TimedOut);
    EXPECT_FALSE(ReadRecord<Heard>(R"({"transcriptions":["hola"],"isFinal":true})", Dialect::Bridge).Error);
    EXPECT_EQ(ToGenericMessageType(KivoWorldActivityMessage::SetNetworkAvailability),
              "KivoWorldActivityMessage.SetNetworkAvailability");
}

}  // namespace
