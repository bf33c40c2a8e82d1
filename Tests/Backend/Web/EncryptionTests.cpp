/*
 * Checks that WebSockets and WebClient speak only to a TLS server whose certificate they trust and
 * which names the host they dialled. Each test makes its own certificate, and a SocketServer
 * presents it; the client's trust is built from the same file, or nullptr leaves it out.
 */
#include "Backend/BackendFixture.h"
#include "Backend/Web/SocketServer.h"
#include "Backend/Web/TestCertificate.h"
#include "Web/WebClient.h"
#include "Web/WebSockets.h"

namespace {

class EncryptionTests : public BackendFixture {
protected:
    // What the socket says when it connects; empty when all is well.
    std::string ConnectError(const std::string& address, const WebTrust* trust) {
        WebSockets sockets(Loop, trust);
        const auto socket = sockets.New();
        std::string error;
        // The closure is passed by value to its own coroutine, so connected lives on in the
        // coroutine's frame after this statement ends.
        const auto connecting = [connected = socket->Connect(address), &error](this auto) -> Task<> {
            try {
                co_await connected;
            } catch (const WebSocketError& failure) { error = failure.what(); }
        }();
        RunUntil([&] { return connecting.IsDone(); });
        return error;
    }

    // Declared first, because the server and the trust read its file as they are made.
    TestCertificate _certificate;
    SocketServer _server{[](SocketServer::Connection& connection) { connection.Read(); }, _certificate.File()};
    WebTrust _trust{_certificate.File()};
};

TEST_F(EncryptionTests, OnlyTrustedServersOfTheRightNameAreSpokenTo) {
    EXPECT_EQ(ConnectError(_server.Address(), &_trust), "");
    EXPECT_TRUE(ConnectError(_server.Address(), nullptr).contains("certificate verify failed"));
    auto otherName = _server.Address();
    otherName.replace(6, 9, "127.0.0.1");
    EXPECT_TRUE(ConnectError(otherName, &_trust).contains("certificate verify failed"));
    EXPECT_THROW(ConnectError("ws://example.com/", &_trust), std::invalid_argument);
}

TEST_F(EncryptionTests, HttpChecksCertificatesToo) {
    const auto get = [&](const WebTrust* trust) {
        WebClient client(Loop, trust);
        return Await(client.Send({"GET", "https" + _server.Address().substr(3)}));
    };
    EXPECT_EQ(get(nullptr).Outcome, WebOutcome::ConnectionError);
    EXPECT_EQ(get(&_trust).Status, 400) << "a WebSocket server has no pages";
}

}  // namespace
