/*
 * Checks the two ways in which speech becomes text: through the host's recogniser, and by
 * recording a clip and uploading it. A take begins with StartRecording and is closed by
 * GetTranscriptionAsync, which hands over the result, or by CancelRecording. For the host's way
 * the tests play the host's messages in awkward orders and watch the commands sent, the
 * transcripts told to subscribers and the failures counted. The uploading provider is put together
 * by hand around a fake microphone, and the body that reaches the backend is compared.
 */
#include "Audio/Microphone.h"
#include "Identity/IUserCredentialsStore.h"
#include "KivoWorld/Speaking/SpeechFixture.h"
#include "Language/LanguageManager.h"
#include "Server/RouteTable.h"
#include "ServiceMap/IServiceMappingProvider.h"
#include "Speaking/Capture/DirectAiSpeakingTranscriptProvider.h"
#include "Web/WebClient.h"

namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

struct SpeechCaptureTest : SpeechFixture {
    SpeechCaptureTest() {
        // The provider comes from the world, so the launch has to precede the subscriptions.
        Launch();
        Provider().OnCaptureFailed().Subscribe(World(), [this] { ++Failures; });
        Provider().OnTranscription().Subscribe(World(), [this](const Transcription& heard) { Heard.push_back(*heard.Text); });
    }

    ISpeakingTranscriptProvider& Provider() { return Get<ISpeakingTranscriptProvider>(); }
    void Start() {
        Provider().StartRecording(60, std::nullopt, {"pan"});
        Step(4);
    }

    int Failures = 0;
    Texts Heard;
};

TEST_F(SpeechCaptureTest, AFinalTranscriptIsKeptUntilItIsAskedFor) {
    Start();
    // A start during a take is ignored: only one Start reaches the host.
    Start();
    EXPECT_EQ(Host->SentAs(KivoWorldActivityCommandType::StartRecording).at(0).Print(), R"({"contextualStrings":["pan"]})");
    HostHears("un", false);
    HostHears("un pan", true);
    HostHears("too late", false);

    EXPECT_EQ(Await(Provider().GetTranscriptionAsync({})).Text, "un pan");
    EXPECT_THAT(Heard, ElementsAre("un", "un pan"));
    EXPECT_THAT(TakeCommands(), ElementsAre("Start"));
    // A transcript is handed out once. Asking again without a take fails and logs an error.
    EXPECT_TRUE(Await(Provider().GetTranscriptionAsync({})).CaptureFailed);
    EXPECT_THAT(Log.TakeErrors(), ElementsAre(HasSubstr("called when not recording")));
}

TEST_F(SpeechCaptureTest, ATakeWithoutAnAnswerTimesOutAndIsCancelledAtTheHost) {
    Start();
    const auto result = Provider().GetTranscriptionAsync({});
    Run(9.9);
    EXPECT_FALSE(result.IsDone());
    // Together 10.1 s, just past the limit of ten. The time-out is told in the result only, so
    // Failures stays at 0.
    Run(0.2);
    EXPECT_TRUE(Await(result).TimedOut);
    EXPECT_THAT(TakeCommands(), ElementsAre("Start", "Finish", "Cancel"));
    EXPECT_EQ(Failures, 0);
    EXPECT_THAT(Log.TakeErrors(), ElementsAre(HasSubstr("timed out waiting")));
}

TEST_F(SpeechCaptureTest, ACommandThatIsNotAcceptedFailsTheCapture) {
    // No answer, broken JSON, JSON without a verdict, and a refusal that gives its reason.
    const std::pair<const char*, const char*> cases[] = {{"", "got no response"},
                                                         {"{", "ack parse failed: "},
                                                         {"null", "rejected: unknown"},
                                                         {R"({"accepted": false, "error": "busy"})", "rejected: busy"}};
    for (const auto& [reply, logged] : cases) {
        CommandReply = reply;
        Start();
        EXPECT_EQ(std::exchange(Failures, 0), 1) << reply;
        // The failure is kept for this one question, so no "not recording" error joins the one
        // from the start.
        EXPECT_TRUE(Await(Provider().GetTranscriptionAsync({})).CaptureFailed);
        EXPECT_THAT(Log.TakeErrors(), ElementsAre(HasSubstr(std::string("StartRecording ") + logged)));
    }
}

TEST_F(SpeechCaptureTest, ATakeThatBeginsWithTheResultOfAnotherIsNotToldItsTranscript) {
    Start();
    // The lambda takes itself by value, so the coroutine holds its own copy. It begins a new take
    // as soon as it has the result of the first.
    const auto next = [](this auto, Ref<ISpeakingTranscriptProvider> provider) -> Task<> {
        co_await provider->GetTranscriptionAsync({});
        provider->StartRecording(10, "es", {});
    }(Provider());
    Step(4);
    // Starts as true, so the test also fails if the transcript is never told. Subscribers have to
    // hear it before the waiting coroutine goes on, or they would find the next take already
    // recording.
    bool wasRecording = true;
    Provider().OnTranscription().Subscribe(World(), [&](const Transcription&) { wasRecording = Provider().IsRecording(); });
    HostHears("pan", true);
    Await(next);
    EXPECT_FALSE(wasRecording);
    Provider().CancelRecording();
}

// The host's messages don't name their take.
TEST_F(SpeechCaptureTest, AnEndCountsForItsOwnTakeHoweverLateOrOftenItIsTold) {
    using enum SpeechRecognitionEndReason;
    for (const auto reason : {Finished, Cancelled}) {
        for (const double delay : {0.0, 0.1, 5.0}) {
            Start();
            reason == Finished ? HostHears("sol", true) : Provider().CancelRecording();
            Start();
            Run(delay);
            // Both ends belong to the first take, which is already over, and neither may touch the
            // second one.
            HostEnds(reason);
            HostEnds(reason);
            // Long enough to show a wrong end: a take that the host has really ended is given up
            // within a second.
            Run(2.5);
            EXPECT_TRUE(Provider().IsRecording()) << delay;

            const auto result = Provider().GetTranscriptionAsync({});
            HostEnds(Finished);  // before the final transcript
            HostHears("pan", true);
            EXPECT_EQ(Await(result).Text, "pan") << delay;
            Run(3);
        }
    }
    EXPECT_EQ(Failures, 0);
}

TEST_F(SpeechCaptureTest, ATakeThatTheHostGivesUpIsClosedThere) {
    Start();
    HostEnds(SpeechRecognitionEndReason::Finished);
    Run(1);
    EXPECT_EQ(Failures, 1);
    // Nobody had asked for the result, yet the capture closes the take at the host by itself.
    EXPECT_THAT(TakeCommands(), ElementsAre("Start", "Cancel"));
}

TEST_F(SpeechCaptureTest, ATakeBeginsWhenTheHostHasRepliedToTheEndOfTheLast) {
    Start();
    // The cancel gets no reply, so the next StartRecording is held back: one has been sent at
    // first, and two a second later. What is heard in between belongs to the old take and reaches
    // no subscriber.
    Host->IsSilent = true;
    Provider().CancelRecording();
    Host->IsSilent = false;
    Start();
    HostHears("old", true);
    EXPECT_EQ(Host->SentAs(KivoWorldActivityCommandType::StartRecording).size(), 1u);
    Run(1);
    EXPECT_EQ(Host->SentAs(KivoWorldActivityCommandType::StartRecording).size(), 2u);
    EXPECT_THAT(Heard, IsEmpty());
}

struct FakeMicrophone final : IMicrophone {
    std::vector<std::string> Devices() const override { return Names; }
    std::shared_ptr<const MicrophoneClip> Start(const std::string&, int, int frequency) override {
        // The clip has three samples, whatever Recorded says. Recorded is the position, and at 0
        // the microphone also counts as stopped.
        return std::make_shared<MicrophoneClip>(1, frequency, std::vector{0.5f, -1.0f, 0.0f});
    }
    void End() override {}
    bool IsRecording() const override { return Recorded > 0; }
    int Position() const override { return Recorded; }

    std::vector<std::string> Names;
    int Recorded = 0;
};

struct DirectCaptureTest : WorldFixture {};

TEST_F(DirectCaptureTest, TheRecordingIsUploadedAsAWavFile) {
    std::string uploaded;
    Backend.Routes().Add("POST", "/v1/kivoworld/users/{0}/ai/transcriptions", Caller::SameLearner, [&](const BackendCall& call) {
        uploaded = call.Body;
        // The blanks around the language must not keep it from being recognised.
        return BackendAnswer(Json(Json::Object{{"text", "hola"}, {"language", " spanish "}}));
    });
    Launch();
    // Declared before the provider, which is given it, so that it outlives it.
    FakeMicrophone microphone;
    const auto provider = MakeShared<DirectAiSpeakingTranscriptProvider>(World(), Get<IUserCredentialsStore>(),
                                                                         Get<ILanguageManager>(), Get<IServiceMappingProvider>(),
                                                                         microphone, Get<WebClient>(), Get<Clocks>());
    // Recorded is set after the start, as if the samples had come in since.
    const auto record = [&](int samples, double seconds) {
        provider->StartRecording(1, {}, {});
        microphone.Recorded = samples;
        Run(seconds);
        return Await(provider->GetTranscriptionAsync({}));
    };

    EXPECT_TRUE(record(2, 0).CaptureFailed);
    EXPECT_THAT(Log.TakeErrors(), ElementsAre(HasSubstr("no microphone available"), HasSubstr("when not recording")));

    microphone.Names = {"built in"};
    const Transcription heard = record(2, 0.5);
    EXPECT_EQ(heard.Text, "hola");
    EXPECT_TRUE(heard.IsInLanguage);
    using namespace std::string_literals;
    // Two of the three samples were recorded, at two bytes each, so the data length is 4. The
    // suffix s is needed because the text contains zero bytes, at which a plain literal would be
    // cut.
    EXPECT_THAT(uploaded, HasSubstr("audio/wav\r\n\r\nRIFF\x28\0\0\0WAVEfmt \x10\0\0\0\1\0\1\0\x44\xac\0\0\x88\x58\1\0\2\0\x10\0"
                                    "data\4\0\0\0\xff\x3f\x01\x80\r\n--"s));

    EXPECT_EQ(record(0, 0.5).Text, "");
    EXPECT_THAT(Log.TakeErrors(), ElementsAre(HasSubstr("no audio captured")));
    // The position is 0 as in the case before, but the one second asked for has passed, so the
    // whole clip is sent: three samples, 6 bytes.
    record(0, 1.1);  // the clip is full
    EXPECT_THAT(uploaded, HasSubstr("data\6\0\0\0"s));
    EXPECT_THAT(Log.TakeErrors(), IsEmpty());
}

}  // namespace
