/*
 * Checks how the mock host answers the commands a world sends it. Grading is called directly with
 * JSON and needs no world. The recording tests send commands through a native host or a bare
 * responder, step the frames, and read the outcome from the log and from whether the fixture's
 * host has entered or exited.
 */
#include "Host/KivoWorldActivityCommand.h"
#include "KivoWorld/Fixture/WorldFixture.h"

namespace {

TEST(KivoWorldMockResponder, GradesAWordByWhetherATranscriptionContainsIt) {
    // Each case pairs a command with the quoted match, "wrong" or an error name. " Un CAFÉ " holds
    // "Café" once case is ignored, and the match is reported in the target's own spelling. The
    // blank pronunciation in the second case is passed over, so "ola" is what matches.
    const std::pair<const char*, const char*> cases[] = {
        {R"({"transcriptions":["", " Un CAFÉ "],"targetWord":"Café"})", R"("Café")"},
        {R"({"transcriptions":["te", "ola"],"targetWord":"hola","acceptedPronunciations":[" ","ola"]})", R"("ola")"},
        {R"({"transcriptions":["adiós"],"targetWord":"hola"})", "wrong"},
        {R"({"transcriptions":[],"targetWord":"hola"})", "malformedCommand"},
        {R"({"transcriptions":["hola"],"targetWord":" "})", "malformedCommand"},
        {"null", "malformedCommand"},
    };
    for (const auto& [command, expected] : cases) {
        const auto reply =
            ReadRecord<GradeSpeechLexemeResult>(KivoWorldMockResponder::GradeSpeechLexeme(Json::Parse(command)), Dialect::Bridge);
        const std::string verdict = reply.IsCorrect ? '"' + reply.MatchedPronunciation.value() + '"' : "wrong";
        EXPECT_EQ(reply.Accepted ? verdict : reply.Error.value(), expected);
        // Only an accepted command with a wrong answer expects 1; a match and a refused command
        // both expect 0.
        EXPECT_EQ(reply.Score, verdict == expected && !reply.IsCorrect ? 1 : 0) << command;
    }
}

using MockRecordingTest = WorldFixture;

TEST_F(MockRecordingTest, ARecordingIsHeardAndACompletedSessionEndsTheWorld) {
    Launch();
    auto& host = Get<EngioBridge>().Native();
    // Drops what the launch logged, so that the lines below come from the recording.
    Log.TakeAll();
    for (const auto* type : {KivoWorldActivityCommandType::StartRecording, KivoWorldActivityCommandType::FinishRecording})
        EXPECT_EQ(Await(host.SendMessageAsync(Json(Json::Object{{"type", type}}))), R"({"accepted":true,"error":null})");
    EXPECT_EQ(Await(Host->SendMessageAsync(Json("no command"))), "");
    Step(2);
    EXPECT_THAT(Log.TakeAll(),
                testing::IsSupersetOf({"KivoWorld: Speech recognition started",
                                       "KivoWorld: Speech recognition transcription (isFinal: True, error: ): mock transcription",
                                       "KivoWorld: Speech recognition ended: Finished"}));

    host.OnSessionCompleted({}, {});
    RunUntil([this] { return Host->HasExited; });
}

TEST_F(MockRecordingTest, TheMockHostStartsTheWorldByItselfAndEndsItWhenItIsDismissed) {
    const auto host = MakeAlone<KivoWorldMockResponder>(7, "token");
    // The new responder talks to the receiver the fixture's host already has, so its effects show
    // up in Host.
    host->Receiver = Host->Receiver;
    host->Initialize().Forget();
    RunUntil([this] { return Host->HasEntered; });

    Await(host->SendMessageAsync(Json(Json::Object{{"type", KivoWorldActivityCommandType::CancelRecording}})));
    Step(2);
    EXPECT_THAT(Log.TakeAll(), testing::Contains("KivoWorld: Speech recognition ended: Cancelled"));

    host->OnSessionDismissed({});
    RunUntil([this] { return Host->HasExited; });
}

}  // namespace
