/*
 * Plays a ParlavoSocket against a small server whose side of the talk each test scripts in a
 * handler. The handler blocks in Read or on atomics while the test thread drives the loop, so what
 * the two share is atomic or handed over through an atomic. The fixture writes frames and the
 * closing status into one list of strings, and comparing that list checks content, number and
 * order at once. Nothing reaches the list unless the loop is run, by RunUntil or by single steps,
 * and a test connects before it expects to send.
 */
#include "Backend/BackendFixture.h"
#include "Backend/Web/SocketServer.h"
#include "Conversation/ParlavoSocket.h"
#include "ServiceMap/IServiceMappingProvider.h"
#include "Support/KeptLog.h"
#include "Web/WebHeaders.h"
#include "Web/WebLimits.h"
#include "Web/WebSockets.h"

#include <atomic>

namespace {

struct OneMapping final : IServiceMappingProvider {
    void Apply(WebHeaders& headers) const override { headers.Set("x-korvalin-service-map", "a=b"); }
};

class ParlavoSocketTests : public BackendFixture {
protected:
    ParlavoSocketTests() {
        // Both streams end in the same list, so a frame that came after the closing would show up
        // in the wrong place.
        _socket->OnFrame().Subscribe(*_socket, [this](const std::string& frame) { _events.push_back(frame); });
        _socket->OnClosed().Subscribe(*_socket, [this](int status) { _events.push_back("closed " + std::to_string(status)); });
    }
    ~ParlavoSocketTests() override { _token.Cancel(); }  // or a connection that is still open reports its end to a dead fixture

    void Connect(const SocketServer& server) {
        const auto connected = _socket->Connect(server.Address() + "/talk", "secret", _mapping, _token);
        RunUntil([&] { return connected.IsDone(); });
        EXPECT_FALSE(connected.HasFailed());
    }
    // Waits for at least this many events. Surplus ones stay in the list and make the comparison
    // that follows fail.
    void WaitForEvents(std::size_t count) {
        RunUntil([&] { return _events.size() >= count; });
    }

    KeptLog _log;
    OneMapping _mapping;
    WebSockets _sockets{Loop};
    std::shared_ptr<ParlavoSocket> _socket = MakeAlone<ParlavoSocket>(_sockets);
    CancelSource _token;
    std::vector<std::string> _events;
};

TEST_F(ParlavoSocketTests, WholeMessagesArriveInOrderHoweverTheyWereCut) {
    std::atomic<bool> areHeadersRight = false;
    const std::string snowman = "\u2603", large(20000, 'x');
    const SocketServer server([&](SocketServer::Connection& connection) {
        areHeadersRight = connection.Header("Authorization") == "Bearer secret" &&
                          connection.Header("x-korvalin-service-map") == "a=b" &&
                          connection.Header("Content-Type") == "application/json";
        // Two reads joined into one answer: "onetwo" comes back only if both messages arrived,
        // whole and in the order they were queued.
        connection.Write(connection.Read() + connection.Read());
        // The snowman is three bytes in UTF-8 and is cut after the first, so no part is valid text
        // alone. The parts have to be joined as bytes before they are a frame.
        connection.WriteParts({"a" + snowman.substr(0, 1), snowman.substr(1), "b"});
        connection.Write(large);
        connection.Close(4000);
    });
    Connect(server);
    _socket->Enqueue("one");
    _socket->Enqueue("two");
    WaitForEvents(4);
    EXPECT_EQ(_events, (std::vector<std::string>{"onetwo", "a" + snowman + "b", large, "closed 4000"}));
    EXPECT_TRUE(areHeadersRight);
}

TEST_F(ParlavoSocketTests, AGoodbyeWithoutAStatusIsANormalOneEvenInTheMiddleOfAMessage) {
    const SocketServer server([](SocketServer::Connection& connection) {
        // The message is left unfinished, so neither part may show up as a frame.
        connection.WriteParts({"never", "end"}, false);
        connection.Close(0);
    });
    Connect(server);
    WaitForEvents(1);
    EXPECT_EQ(_events, std::vector<std::string>{"closed 1000"});
}

TEST_F(ParlavoSocketTests, SendsWhatIsQueuedBeforeItSaysGoodbye) {
    // Counts bytes: 20 messages of 1000 make 20000. If "late" were sent as well, it would be
    // 20004.
    std::atomic<int> received = 0;
    std::string goodbye;
    std::atomic<bool> isOver = false;
    const SocketServer server([&](SocketServer::Connection& connection) {
        try {
            while (true) received += int(connection.Read().size());
        } catch (const std::exception&) {
            // The goodbye is stored before isOver is set. The test reads this plain string after
            // it has seen isOver, so the order must stay.
            goodbye = connection.ClosedWith();
            isOver = true;
        }
    });
    EXPECT_THROW(_socket->Enqueue("early"), std::logic_error);
    Connect(server);
    for (int i = 0; i < 20; ++i) _socket->Enqueue(std::string(1000, 'x'));
    const auto closed = _socket->Close(_token);
    // After Close a message is dropped without an exception, unlike before Connect, where Enqueue
    // throws.
    _socket->Enqueue("late");
    RunUntil([&] { return closed.IsDone() && isOver; });
    EXPECT_EQ(received, 20000);
    EXPECT_EQ(goodbye, "1000");
    EXPECT_TRUE(_socket->Close(_token).IsDone());
    WaitForEvents(1);
    EXPECT_EQ(_events, (std::vector<std::string>{"closed 1000"}));
}

TEST_F(ParlavoSocketTests, AStalledSendIsWaitedForTwoSecondsAndTheCloseFrameUntilItIsOut) {
    std::atomic<bool> mayRead = false, mayAnswer = false;
    const SocketServer server([&](SocketServer::Connection& connection) {
        mayRead.wait(false);
        connection.Read();
        mayAnswer.wait(false);
    });
    Connect(server);
    // Far more than the connection takes in while the server doesn't read, so this send hangs and
    // the close frame has to queue behind it.
    _socket->Enqueue(std::string(15'000'000, 'x'));
    const auto closed = _socket->Close(_token);
    // The time limit must run out after step 115 and by step 125. Two seconds at 60 steps a second
    // would be step 120.
    for (int i = 0; i < 115; ++i) Loop.Step();
    EXPECT_TRUE(_log.TakeAll().empty());
    for (int i = 0; i < 10; ++i) Loop.Step();
    EXPECT_EQ(_log.TakeAll(), std::vector<std::string>{"Default: ParlavoSocket: send loop ended with TimedOut during close"});
    // Giving up on the send loop isn't the end of the close: its frame can't leave before the
    // server reads.
    EXPECT_FALSE(closed.IsDone());
    mayRead = true;
    mayRead.notify_one();
    // The handler now waits for mayAnswer, so if the close finishes here, it finished without an
    // answer.
    RunUntil([&] { return closed.IsDone(); });
    EXPECT_FALSE(closed.HasFailed()) << "it doesn't wait for the server's reply";
    mayAnswer = true;
    mayAnswer.notify_one();
}

TEST_F(ParlavoSocketTests, WhatHasArrivedIsReadInOneFrame) {
    const std::string speech(400'000, 'x');
    const SocketServer server([&](SocketServer::Connection& connection) {
        connection.Write(speech);
        connection.Read();
    });
    Connect(server);
    int frames = 0;
    // The pause lets data pile up between steps. Steps are counted, not time, and the bound ends
    // the loop if the speech never comes. 49 frames would fit chunks of 8192 bytes: 400,000 / 8192
    // is 48.8.
    for (; _events.empty() && frames < 20; ++frames) {
        std::this_thread::sleep_for(std::chrono::milliseconds(50));
        Loop.Step();
    }
    EXPECT_LT(frames, 20) << "at one chunk a frame it takes 49";
    _token.Cancel();  // lets the server go
}

TEST_F(ParlavoSocketTests, AHugeMessageEndsTheConnection) {
    const SocketServer server([](SocketServer::Connection& connection) {
        for (int i = 0; i < 1500; ++i) connection.Write("small");  // more than is read ahead
        connection.Write(std::string(LargestWebMessage + 1, 'x'));
    });
    Connect(server);
    std::this_thread::sleep_for(std::chrono::milliseconds(300));
    // 1500 small messages and the closing make 1501 events. The oversized message must not be one
    // of them.
    WaitForEvents(1501);
    // The cut to 20 characters keeps a failure readable in case the huge message did arrive.
    EXPECT_EQ(_events.at(1500).substr(0, 20), "closed 1005");
}

TEST_F(ParlavoSocketTests, ConnectingHasATimeLimit) {
    // The server's delay is far longer than the 50 ms allowed below, so it's the limit that ends
    // the attempt.
    Backend.SetMood({.DelaySeconds = 60});
    const auto socket = _sockets.New();
    socket->TimeToConnect = std::chrono::milliseconds(50);
    const auto connected = socket->Connect(Backend.SocketOrigin());
    RunUntil([&] { return connected.IsDone(); });
    EXPECT_TRUE(connected.HasFailed());
    EXPECT_FALSE(Loop.HasOutsideWork());
}

TEST_F(ParlavoSocketTests, ALostConnectionIsNewsUnlessItWasGivenUp) {
    // Before runs once the message has arrived and ahead of the cut. Events is the whole list
    // expected in the end.
    struct Case {
        std::function<void()> Before;
        std::vector<std::string> Events;
    };
    const Case cases[] = {{[] {}, {"half a message is none", "closed 1005"}},
                          {[this] { _token.Cancel(); }, {"half a message is none"}},
                          {[this] { _socket->Close(_token).Forget(); }, {"half a message is none"}}};
    for (const auto& [before, events] : cases) {
        _events.clear();
        // The second case leaves the token cancelled, and a new connection needs a fresh one.
        _token = {};
        std::atomic<bool> mayEnd = false;
        const SocketServer server([&](SocketServer::Connection& connection) {
            connection.Write("half a message is none");
            while (!mayEnd) std::this_thread::yield();
            // Leaving the handler by an exception drops the line without a close frame, which the
            // first case sees as status 1005.
            throw std::runtime_error("cut");
        });
        Connect(server);
        WaitForEvents(1);
        before();
        for (int i = 0; i < 3; ++i) Loop.Step();
        mayEnd = true;
        // Two of the three cases expect no further event, so the end is recognised by the loop
        // having no outside work left.
        RunUntil([&] { return !Loop.HasOutsideWork(); });
        for (int i = 0; i < 3; ++i) Loop.Step();
        EXPECT_EQ(_events, events);
    }
}

TEST_F(ParlavoSocketTests, ARefusalNamesItsStatus) {
    // The lambda is a temporary, gone once the coroutine first suspends. Taking itself by value,
    // with "this auto", copies the captured task into the coroutine; a plain capture would dangle
    // after the first co_await.
    const auto connecting = [connected = _socket->Connect(Backend.SocketOrigin() + "/2023-05-23/video-call/ws-unified", "unknown",
                                                          _mapping, _token)](this auto) -> Task<std::string> {
        try {
            co_await connected;
        } catch (const WebSocketError& error) { co_return error.what(); }
        co_return "";
    }();
    EXPECT_EQ(Await(connecting), "the server refused the WebSocket with HTTP status 401");
}

TEST_F(ParlavoSocketTests, CancellingCutsAnOpenLine) {
    std::atomic<bool> isOver = false;
    const SocketServer server([&](SocketServer::Connection& connection) {
        try {
            connection.Read();
        } catch (const std::exception&) { isOver = true; }
    });
    Connect(server);
    _token.Cancel();
    RunUntil([&] { return isOver.load(); });
    // The token is already cancelled, yet this close must count as done and not as cancelled.
    const auto closed = _socket->Close(_token);
    for (int i = 0; i < 3; ++i) Loop.Step();
    EXPECT_TRUE(closed.IsDone() && !closed.IsCancelled()) << "there is nothing left to close";
    EXPECT_EQ(_events, std::vector<std::string>());
}

TEST_F(ParlavoSocketTests, StoppingWhileItConnectsFreesTheLine) {
    Backend.SetMood({.DelaySeconds = 60});
    const auto connected = _socket->Connect(Backend.SocketOrigin(), "", _mapping, _token);
    // A few steps get the attempt under way, so that the cancellation meets a connection in the
    // making.
    for (int i = 0; i < 3; ++i) Loop.Step();
    _token.Cancel();
    for (int i = 0; i < 3; ++i) Loop.Step();
    EXPECT_TRUE(connected.IsCancelled());
    EXPECT_FALSE(Loop.HasOutsideWork());
}

}  // namespace
