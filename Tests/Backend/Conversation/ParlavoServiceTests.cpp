#include "Backend/Korvalin/BackendClientFixture.h"
#include "Conversation/ParlavoService.h"
#include "Conversation/ParlavoSocket.h"
#include "Support/ExpectedFailures.h"
#include "Web/Base64.h"
#include "Web/WebSocket.h"

namespace {

// Stands between the service and a server that only the test knows.
class ScriptedSocket final : public Living, public IParlavoSocket {
public:
    Event<std::string>& OnFrame() override { return Frames; }
    Event<int>& OnClosed() override { return Closed; }
    void Enqueue(std::string json) override { Calls.push_back(Json::Parse(json)["type"].Text()); }
    Task<> Connect(const std::string&, const std::string&, const IServiceMappingProvider&, CancelToken token) override {
        token.ThrowIfCancelled();
        Calls.push_back("connect");
        return Opens ? Done() : Fail();
    }
    Task<> Close(CancelToken) override {
        Calls.push_back("close");
        return Closes ? Done() : Never.Result();
    }
    std::vector<std::string> TakeCalls() { return std::exchange(Calls, {}); }

    Event<std::string> Frames;
    Event<int> Closed;
    std::vector<std::string> Calls;
    Completion<> Never;
    bool Opens = true, Closes = true;

private:
    static Task<> Done() { co_return; }
    static Task<> Fail() {
        co_await NextFrame(Uncancellable);
        throw WebSocketError("refused");
    }
};

using Calls = std::vector<std::string>;

class ParlavoServiceTests : public BackendClientFixture {
protected:
    ParlavoServiceTests() { SignIn(7); }

    // In the world's scope, with a socket of its own.
    ParlavoService& MakeService(bool isScripted) {
        if (isScripted)
            _world->Register<ScriptedSocket>().As<IParlavoSocket>();
        else
            _world->Register<ParlavoSocket>().As<IParlavoSocket>();
        _world->Register<ParlavoService>().As<IParlavoService>();
        return _world->Get<ParlavoService>();
    }
    static void Start(ParlavoService& service, CancelSource source = {}) {
        service.StartSession("es", "en", "bramwell", {.Title = "A talk", .QuestId = "", .CefrLevel = ""}, std::move(source));
    }
    void Steps(double seconds) {
        for (int i = 0; i < int(seconds * 60 + 0.5); ++i) Loop.Step();
    }

    OwnedScope _world = Scope::New(Services.get());
};

TEST_F(ParlavoServiceTests, ATypedLineIsAnsweredWithVoiceAndCaptionsAndAtTheEndThereIsARecap) {
    auto& service = MakeService(false);
    std::string sessionId;
    std::vector<AssistantReply> turn;
    std::size_t captions = 0;
    bool isTurnOver = false;
    service.OnSessionInitialized().Subscribe(service, [&](const SessionCreated& session) { sessionId = session.SessionId; });
    service.OnAssistantReply().Subscribe(service, [&](const AssistantReply& reply) { turn.push_back(reply); });
    service.OnCaptionsAnnotated().Subscribe(service, [&](const CaptionsAnnotated& annotated) {
        captions = annotated.Captions.size();
        EXPECT_FALSE(annotated.Captions[0].Metadata->Hints.empty());
        isTurnOver = true;
    });
    const auto listen = [&] {
        RunUntil([&] { return std::exchange(isTurnOver, false); });
        return std::exchange(turn, {});
    };

    Start(service);
    auto replies = listen();
    EXPECT_FALSE(sessionId.empty());
    for (const auto* line : {"¿Qué?", "Me llamo Ada", "Soy de Londres"}) {
        auto history = *replies.back().ChatHistory;
        history.push_back({"user", line});
        service.SendTranscription(*replies.back().Anchor, line, history);
        replies = listen();
        EXPECT_EQ(captions, replies.size());
        EXPECT_TRUE(replies.back().IsLastMessageInTurn);
        EXPECT_TRUE(DecodeBase64(*replies[0].TtsData).starts_with("\xff")) << "no MP3 frame";
        EXPECT_FALSE(replies[0].WordBoundaries.empty());
    }
    EXPECT_TRUE(replies.back().SessionUpdates->KivoworldPayload->Done);
    EXPECT_EQ(replies.back().SessionUpdates->KivoworldPayload->Conclusion, 0);

    Log.TakeAll();
    const double before = Loop.Time().Game();
    service.EndSession(sessionId, *replies.back().Anchor, *replies.back().ChatHistory);
    RunUntil([&] { return !Loop.HasOutsideWork(); });
    EXPECT_LT(Loop.Time().Game() - before, 1.9) << "the recap should have ended the wait";
    EXPECT_EQ(Log.TakeAll(), Calls());
}

TEST_F(ParlavoServiceTests, AConversationGoesOnAfterAnError) {
    auto& service = MakeService(false);
    std::vector<std::string> told;
    service.OnAssistantReply().Subscribe(service, [&](const AssistantReply& reply) { told.push_back(*reply.TtsText); });
    service.OnErrorReceived().Subscribe(service, [&](const ErrorMessage& error) { told.push_back(error.Message); });
    service.StartSession("es", "en", "bramwell", {.ResourceId = "interrupted"}, {});
    for (std::size_t i = 1; i <= 3; ++i) {
        RunUntil([&] { return told.size() == i; });
        service.SendTranscription({}, "Bien", {});
    }
    EXPECT_EQ(told, (Calls{"¡Hola! ¿Qué tal?", "The character can't answer at the moment", "Perdona. ¡Hasta luego!"}));
}

TEST_F(ParlavoServiceTests, ANewSessionWaitsForTheLastOneAndForcesItAfterThreeSeconds) {
    auto& service = MakeService(true);
    auto& socket = _world->Get<ScriptedSocket>();
    Start(service);
    EXPECT_EQ(socket.TakeCalls(), (Calls{"connect", "createSession"}));

    Start(service);
    Steps(0.5);
    Start(service);  // takes the place of the one that waits
    Steps(1);
    EXPECT_EQ(socket.TakeCalls(), Calls());
    Steps(2.1);
    EXPECT_EQ(socket.TakeCalls(), (Calls{"close", "connect", "createSession"}));
    EXPECT_EQ(Log.TakeAll(), Calls{"Default: ParlavoService: previous session did not close in time; forcing it"});

    Start(service);
    service.CancelSession();  // ends the open one and the waiting one
    Steps(4);
    EXPECT_EQ(socket.TakeCalls(), Calls{"close"});
    EXPECT_EQ(Log.TakeAll(), Calls());
}

TEST_F(ParlavoServiceTests, ASessionThatWaitsForTheLastOneHearsNothingOfIt) {
    auto& service = MakeService(true);
    auto& socket = _world->Get<ScriptedSocket>();
    Calls told;
    service.OnAssistantReply().Subscribe(service, [&](const AssistantReply& reply) { told.push_back(*reply.TtsText); });
    service.OnErrorReceived().Subscribe(service, [&](const ErrorMessage& error) { told.push_back(error.Message); });
    service.OnSocketClosed().Subscribe(service, [&](int status) { told.push_back(std::to_string(status)); });
    const auto sayAll = [&] {
        socket.Frames.Raise(R"({"type":"assistantReply","assistantReply":{"ttsText":"hello"}})");
        socket.Frames.Raise(R"({"type":"error","code":500,"message":"broken"})");
        socket.Closed.Raise(1000);
    };
    Start(service);
    service.EndSession("id", {1, 2, 3}, {});
    Start(service);
    sayAll();
    EXPECT_EQ(told, Calls());
    Steps(0.1);
    EXPECT_EQ(socket.TakeCalls(), (Calls{"connect", "createSession", "endSession", "close", "connect", "createSession"}));
    sayAll();
    EXPECT_EQ(told, (Calls{"hello", "broken", "1000"}));
}

TEST_F(ParlavoServiceTests, AConnectionThatCannotBeOpenedIsToldLikeALostOne) {
    auto& service = MakeService(true);
    _world->Get<ScriptedSocket>().Opens = false;
    std::vector<int> closed;
    service.OnSocketClosed().Subscribe(service, [&](int status) { closed.push_back(status); });
    ExpectedFailures failures;
    Start(service);
    Steps(0.1);
    EXPECT_EQ(closed, std::vector{1005});
    EXPECT_EQ(failures.Take(), Calls{"refused"});
}

TEST_F(ParlavoServiceTests, TheEndWaitsTwoSecondsForTheRecap) {
    auto& service = MakeService(true);
    auto& socket = _world->Get<ScriptedSocket>();
    int closed = 0;
    service.OnSessionClosed().Subscribe(service, [&](const VideoCallRecap&) { ++closed; });
    for (const bool hasRecap : {true, false}) {
        Start(service);
        socket.TakeCalls();
        service.EndSession("id", {1, 2, 3}, {});
        Steps(0.5);
        EXPECT_EQ(socket.TakeCalls(), Calls{"endSession"});
        if (hasRecap) {
            socket.Frames.Raise(R"({"type":"recap","recap":{"isComplete":true}})");
            EXPECT_EQ(socket.TakeCalls(), Calls{"close"});
        }
        Steps(1.6);
        EXPECT_EQ(socket.TakeCalls(), hasRecap ? Calls() : Calls{"close"});
    }
    EXPECT_EQ(closed, 0);

    Start(service);
    socket.TakeCalls();
    socket.Frames.Raise(R"({"type":"recap"})");
    EXPECT_EQ(closed, 1);
    EXPECT_EQ(socket.TakeCalls(), Calls{"close"});

    Start(service);
    service.EndSession("id", {1, 2, 3}, {});
    service.CancelSession();
    Start(service);
    socket.TakeCalls();
    Steps(2.5);
    EXPECT_EQ(socket.TakeCalls(), Calls()) << "the end of one session must not close the next";
}

TEST_F(ParlavoServiceTests, BadFramesDontEndTheSession) {
    auto& service = MakeService(true);
    auto& socket = _world->Get<ScriptedSocket>();
    std::vector<std::string> errors;
    service.OnErrorReceived().Subscribe(service, [&](const ErrorMessage& error) { errors.push_back(error.Message); });
    Start(service);
    for (const auto* frame :
         {"{", "[]", "null", "{}", R"({"type":"unknown"})", R"({"type":"newer"})", R"({"type":"assistantReply"})",
          R"({"type":"error","code":5,"message":"no"})", R"({"message":"yes","code":5,"type":"error"})"})
        socket.Frames.Raise(frame);
    EXPECT_EQ(errors, (Calls{"no", "yes"}));
    const auto log = Log.TakeErrors();
    ASSERT_EQ(log.size(), 3u);
    EXPECT_TRUE(log[0].starts_with("ParlavoService: failed to parse a socket frame: "));
    EXPECT_TRUE(log[1].starts_with("ParlavoService: failed to parse a socket frame: "));
    EXPECT_EQ(log[2], "Unknown discriminator 'newer' for UnifiedResponseMessage; falling back to default type.");
    EXPECT_EQ(socket.TakeCalls(), (Calls{"connect", "createSession"}));
}

}  // namespace
