/*
 * Sends requests through WebClient and checks what comes back: redirects, tokens, compression,
 * limits, failures and cancelling. Well-formed answers come from the fixture's Backend, whose Echo
 * route repeats the verb, body and token that reached it, so a test can read from the answer what
 * the client really sent. Answers that are broken on the wire come from AnswerOf, a server for a
 * single connection that writes given bytes. The tests at the end check WebHeaders and Deflate by
 * themselves, without a fixture.
 */
#include "Backend/BackendFixture.h"
#include "Web/Deflate.h"
#include "Web/WebClient.h"
#include "Web/WebLimits.h"

#include <boost/asio/io_context.hpp>
#include <boost/asio/ip/tcp.hpp>
#include <boost/asio/write.hpp>

namespace {

class WebClientTests : public BackendFixture {
protected:
    WebClientTests() {
        Backend.Routes().Add("GET", "/echo", Caller::Anybody, Echo);
        Backend.Routes().Add("PUT", "/echo", Caller::Anybody, Echo);
        Backend.Routes().Add("POST", "/move/{0}", Caller::Anybody, Move);
        Backend.Routes().Add("PUT", "/move/{0}", Caller::Anybody, Move);
        Backend.Routes().Add("GET", "/round", Caller::Anybody, [this](const BackendCall&) {
            ++_rounds;
            return Redirect(302, "/round");
        });
        Backend.Routes().Add("GET", "/long", Caller::Anybody,
                             [](const BackendCall&) { return BackendAnswer(200, std::string(50000, 'x')); });
        // Claims gzip for whatever body it is given, so the client has to find out for itself that
        // the data is bad.
        const auto addPacked = [this](const std::string& path, const std::string& body) {
            Backend.Routes().Add("GET", path, Caller::Anybody, [body](const BackendCall&) {
                BackendAnswer answer(200, body);
                answer.Headers.Set("Content-Encoding", "gzip");
                return answer;
            });
        };
        addPacked("/broken", "not compressed at all");
        // Twenty bytes hold the gzip header and the beginning of the data, so this one starts well
        // and fails only when the data runs out.
        addPacked("/cut-off", Gzip("a body that ends too early").substr(0, 20));
    }

    static BackendAnswer Redirect(int status, std::string_view place) {
        BackendAnswer answer(status);
        answer.Headers.Set("Location", place);
        return answer;
    }
    static BackendAnswer Echo(const BackendCall& call) {
        // An absent part leaves its spaces behind: a GET without a body gives "GET  Bearer
        // secret", and without a token "GET  ".
        BackendAnswer answer(200, call.Verb + " " + call.Body + " " + std::string(call.Headers["Authorization"]));
        answer.Headers.Set("X-Mood", "fine");
        return answer;
    }
    // The status comes from the path, so /move/307 answers 307 and points to /echo.
    static BackendAnswer Move(const BackendCall& call) { return Redirect(std::stoi(call.Arguments[0]), "/echo"); }

    WebResponse Send(std::string verb, const std::string& path, std::optional<std::string> body = {}, int timeout = 0) {
        WebRequest request{std::move(verb), Backend.HttpOrigin() + path, {}, std::move(body), timeout};
        // Sent with every request made here, so that Echo shows whether the token survived a
        // redirect.
        request.Headers.Set("authorization", "Bearer secret");
        return Await(_client.Send(std::move(request)));
    }

    // From a server that writes these bytes and hangs up.
    WebResponse AnswerOf(const std::string& bytes) {
        namespace asio = boost::asio;
        asio::io_context context;
        asio::ip::tcp::acceptor acceptor(context, {asio::ip::address_v4::loopback(), 0});
        // Serves one connection and closes it when line goes out of scope. That close is what ends
        // a body sent without a Content-Length. The thread is joined before the acceptor and
        // context go.
        const std::jthread server([&] {
            auto line = acceptor.accept();
            std::string request(1000, ' ');
            line.read_some(asio::buffer(request));
            // A client that refuses a huge answer may hang up in the middle of it; an exception
            // leaving this thread would end the whole test program.
            boost::system::error_code clientHasGone;
            asio::write(line, asio::buffer(bytes), clientHasGone);
        });
        return Await(_client.Send({"GET", "http://127.0.0.1:" + std::to_string(acceptor.local_endpoint().port())}));
    }

    WebClient _client{Loop};
    std::atomic<int> _rounds = 0;
};

TEST_F(WebClientTests, SendsManyAtOnceAndSaysWhenAllAreIn) {
    std::vector<Task<WebResponse>> answers;
    // All 40 are started before the first is awaited, and the numbers in the bodies show that no
    // answer gets to the wrong task.
    for (int i = 0; i < 40; ++i) answers.push_back(_client.Send({"PUT", Backend.HttpOrigin() + "/echo", {}, std::to_string(i)}));
    EXPECT_TRUE(Loop.HasOutsideWork());
    for (int i = 0; i < 40; ++i) {
        const auto answer = Await(answers[i]);
        EXPECT_EQ(answer.Body, "PUT " + std::to_string(i) + " ");
        EXPECT_EQ(answer.Headers["x-mood"], "fine");
    }
    EXPECT_FALSE(Loop.HasOutsideWork());
}

TEST_F(WebClientTests, FollowsRedirectsAsTheirStatusSays) {
    // 302 after a POST and 303 after a PUT become a GET without the body, while 307 repeats the
    // verb and the body.
    EXPECT_EQ(Send("POST", "/move/302", "news").Body, "GET  Bearer secret");
    EXPECT_EQ(Send("PUT", "/move/303", "news").Body, "GET  Bearer secret");
    EXPECT_EQ(Send("PUT", "/move/307", "news").Body, "PUT news Bearer secret");
    const auto endless = Send("GET", "/round");
    EXPECT_EQ(endless.Outcome, WebOutcome::ConnectionError);
    // The first request and 32 redirects that were followed; the next redirect ends the transfer.
    EXPECT_EQ(_rounds, 33);
}

TEST_F(WebClientTests, KeepsTheTokenFromOtherServersAndPlainHttpOnThisMachine) {
    LocalBackend other;
    other.Routes().Add("GET", "/echo", Caller::Anybody, Echo);
    Backend.Routes().Add("GET", "/away", Caller::Anybody,
                         [&](const BackendCall&) { return Redirect(302, other.HttpOrigin() + "/echo"); });
    Backend.Routes().Add("GET", "/outside", Caller::Anybody,
                         [](const BackendCall&) { return Redirect(302, "http://198.51.100.1/"); });
    EXPECT_EQ(Send("GET", "/away").Body, "GET  ");
    EXPECT_EQ(Send("GET", "/outside").Error, "an unencrypted connection to 198.51.100.1 is refused");
    // The host only begins like the loopback address, so comparing prefixes would let it through.
    EXPECT_EQ(Await(_client.Send({"GET", "http://127.0.0.1.example.com/"})).Error,
              "an unencrypted connection to 127.0.0.1.example.com is refused");
}

TEST_F(WebClientTests, TakesNoBodyToAnotherServer) {
    LocalBackend other;
    // POST is there too, so that a 307 that was followed would succeed; the failure below is
    // therefore the client's own refusal.
    for (const char* verb : {"GET", "POST"}) other.Routes().Add(verb, "/echo", Caller::Anybody, Echo);
    Backend.Routes().Add("POST", "/away/{0}", Caller::Anybody, [&](const BackendCall& call) {
        return Redirect(std::stoi(call.Arguments[0]), other.HttpOrigin() + "/echo");
    });
    EXPECT_EQ(Send("POST", "/away/307", "password").Outcome, WebOutcome::ConnectionError);
    // 303 turns the request into a GET, which has no body to give away, so it is followed, though
    // without the token.
    EXPECT_EQ(Send("POST", "/away/303", "password").Body, "GET  ");
}

TEST_F(WebClientTests, TellsWhatWentWrong) {
    Backend.SetMood({.Status = 503});
    EXPECT_EQ(Send("GET", "/echo").Outcome, WebOutcome::HttpError);
    Backend.SetMood({.Is = Availability::Offline});
    EXPECT_EQ(Send("GET", "/echo").Outcome, WebOutcome::ConnectionError);
    Backend.SetMood({.DelaySeconds = 60});
    EXPECT_EQ(Send("GET", "/echo", {}, 1).Error, "Timeout was reached");
    Backend.SetMood({});
    // Both answers have status 200, so only unpacking the body can fail.
    EXPECT_EQ(Send("GET", "/broken").Outcome, WebOutcome::DecodingError);
    EXPECT_EQ(Send("GET", "/cut-off").Outcome, WebOutcome::DecodingError);
}

TEST_F(WebClientTests, DecodesCompressedBodiesWhoeverAskedForThem) {
    WebRequest request{"GET", Backend.HttpOrigin() + "/long"};
    // Here the caller asks for gzip. The answer keeps its Content-Encoding header although its
    // body is already unpacked.
    request.Headers.Set("Accept-Encoding", "gzip;q=1.0,compress;q=0.5");
    const auto answer = Await(_client.Send(std::move(request)));
    EXPECT_EQ(answer.Headers["Content-Encoding"], "gzip");
    EXPECT_EQ(answer.Body, std::string(50000, 'x'));
}

TEST_F(WebClientTests, KnowsGzipByAllItsNames) {
    for (const std::string name : {"GZIP", "x-gzip"})
        EXPECT_EQ(AnswerOf("HTTP/1.1 200 OK\r\nContent-Encoding: " + name + "\r\n\r\n" + Gzip("hello")).Body, "hello") << name;
}

TEST_F(WebClientTests, AnAnswerThatEndsWithinItsHeadersIsNone) {
    // Cut after the status line, after a whole header and within one. The empty line that ends the
    // headers is missing each time, so not even the whole header may be reported.
    for (const std::string rest : {"", "jwt: whole\r\n", "jwt: cut sh"}) {
        const auto answer = AnswerOf("HTTP/1.1 200 OK\r\n" + rest);
        EXPECT_EQ(answer.Outcome, WebOutcome::ConnectionError) << rest;
        EXPECT_FALSE(answer.Headers.Has("jwt")) << rest;
    }
}

TEST_F(WebClientTests, RefusesHugeAnswersPackedOrNot) {
    const std::string huge(LargestWebMessage + 1, 'x');
    EXPECT_EQ(AnswerOf("HTTP/1.1 200 OK\r\n\r\n" + huge).Error, "the answer is too large");
    // Equal letters shrink to about a thousandth, so this is small on the wire and the limit has
    // to hold while unpacking.
    EXPECT_EQ(AnswerOf("HTTP/1.1 200 OK\r\nContent-Encoding: gzip\r\n\r\n" + Gzip(huge)).Outcome, WebOutcome::DecodingError);
}

TEST_F(WebClientTests, TakesHeadersThatItWouldNotSend) {
    // The lone carriage return inside the value comes out as a space and does not spoil the
    // answer.
    const auto answer = AnswerOf("HTTP/1.1 200 OK\r\njwt: a\rb\r\nContent-Length: 0\r\n\r\n");
    EXPECT_EQ(answer.Status, 200);
    EXPECT_EQ(answer.Headers["jwt"], "a b");
}

TEST_F(WebClientTests, CancellingEndsTheTransfer) {
    Backend.SetMood({.DelaySeconds = 60});
    CancelSource source;
    const auto answer = _client.Send({"GET", Backend.HttpOrigin() + "/echo"}, source);
    // A few steps get the transfer going, and the delay keeps it from finishing. After Cancel the
    // loop takes no further step, so cancelling has to work at once.
    for (int i = 0; i < 5; ++i) Loop.Step();
    source.Cancel();
    EXPECT_TRUE(answer.IsCancelled());
    EXPECT_FALSE(Loop.HasOutsideWork());
}

TEST(WebHeadersTests, RefuseLineBreaks) {
    WebHeaders headers;
    // The length is given for the last text because a plain literal would end at its zero byte.
    for (const std::string& text : {std::string("a\r\nb"), std::string("a\nb"), std::string("a\0b", 3)}) {
        EXPECT_THROW(headers.Set("X-Name", text), std::invalid_argument);
        EXPECT_THROW(headers.Set(text, "value"), std::invalid_argument);
    }
    EXPECT_EQ(headers.begin(), headers.end());
}

TEST(DeflateTests, WritesRawStreams) {
    const std::string text(100000, 'a');
    // Deflate packs equal bytes to roughly a thousandth, about 100 bytes here, so the 50 bytes
    // kept further down are surely cut short.
    EXPECT_LT(Deflate(text).size(), 300u);
    EXPECT_EQ(Inflate(Deflate(text)), text);
    EXPECT_EQ(Inflate(Deflate("")), "");
    EXPECT_THROW(Inflate(Deflate(text).substr(0, 50)), std::runtime_error);
}

}  // namespace
