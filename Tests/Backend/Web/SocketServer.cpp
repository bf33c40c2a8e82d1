/*
 * Runs a WebSocket server on a free loopback port, with or without TLS, and hands each connection
 * to the script. One thread accepts; each accepted socket gets a thread of its own that makes the
 * TLS handshake if there is a certificate, answers the opening request and runs the script with
 * blocking calls. An exception ends that connection alone. Destroying the server stops the
 * accepting and then waits for scripts that still run, so a script has to end once its client has
 * gone.
 */
#include "Backend/Web/SocketServer.h"

#include <thread>

#include <boost/asio/io_context.hpp>
#include <boost/asio/ip/tcp.hpp>
#include <boost/asio/ssl.hpp>
#include <boost/beast/core/buffers_to_string.hpp>
#include <boost/beast/core/flat_buffer.hpp>
#include <boost/beast/ssl.hpp>
#include <boost/beast/websocket.hpp>
#include <boost/beast/websocket/ssl.hpp>

namespace asio = boost::asio;
namespace beast = boost::beast;
namespace websocket = beast::websocket;
using Tcp = asio::ip::tcp;

namespace {

template <class Stream>
struct BeastConnection final : SocketServer::Connection {
    template <class... Arguments>
    explicit BeastConnection(Arguments&&... arguments) : Socket(std::forward<Arguments>(arguments)...) {}

    void Accept() {
        beast::flat_buffer buffer;
        // The request is read here and not by the stream, so that Header can still look things up
        // in it later.
        beast::http::read(Socket.next_layer(), buffer, Request);
        // Beast may otherwise split a message into several frames, and WriteParts promises one
        // frame for each part.
        Socket.auto_fragment(false);
        Socket.accept(Request);
    }
    std::string Read() override {
        beast::flat_buffer buffer;
        Socket.read(buffer);
        return beast::buffers_to_string(buffer.data());
    }
    void Write(const std::string& message) override { Socket.write(asio::buffer(message)); }
    void WriteParts(const std::vector<std::string>& parts, bool isWhole) override {
        // The last part is told by its address, not its text, since parts can be equal. Only that
        // one ends the message, and only if isWhole.
        for (const auto& part : parts) Socket.write_some(isWhole && &part == &parts.back(), asio::buffer(part));
    }
    void Close(int status) override { Socket.close(websocket::close_code(status)); }
    std::string Header(const std::string& name) const override { return std::string(Request[name]); }
    std::string ClosedWith() const override {
        // Status and reason are joined without a space: 1000 and "bye" give "1000bye".
        return std::to_string(Socket.reason().code) + std::string(Socket.reason().reason.c_str());
    }

    websocket::stream<Stream> Socket;
    beast::http::request<beast::http::string_body> Request;
};

}  // namespace

struct SocketServer::Parts {
    Parts(Script run, const std::string& certificateFile) : Run(std::move(run)), IsEncrypted(!certificateFile.empty()) {
        if (IsEncrypted) {
            Encryption.use_certificate_chain_file(certificateFile);
            Encryption.use_private_key_file(certificateFile, asio::ssl::context::pem);
        }
        Thread = std::jthread([this](std::stop_token stop) { Listen(stop); });
    }
    ~Parts() {
        // The shutdown wakes the blocked accept with an error, and the stop request made before it
        // lets the loop end instead of trying again.
        Thread.request_stop();
        ::shutdown(Acceptor.native_handle(), SHUT_RDWR);
    }

    void Listen(const std::stop_token& stop) {
        // Leaving Listen destroys these threads, which joins each of them.
        std::vector<std::jthread> connections;
        while (!stop.stop_requested()) {
            boost::system::error_code error;
            Tcp::socket socket(Context);
            Acceptor.accept(socket, error);
            if (error) continue;
            connections.emplace_back([this, socket = std::move(socket)]() mutable { Serve(std::move(socket)); });
        }
    }
    void Serve(Tcp::socket socket) {
        try {
            if (IsEncrypted) {
                BeastConnection<asio::ssl::stream<Tcp::socket>> connection(std::move(socket), Encryption);
                connection.Socket.next_layer().handshake(asio::ssl::stream_base::server);
                connection.Accept();
                Run(connection);
            } else {
                BeastConnection<Tcp::socket> connection(std::move(socket));
                connection.Accept();
                Run(connection);
            }
        } catch (const std::exception&) {  // the script ends with the connection
        }
    }

    Script Run;
    const bool IsEncrypted;
    asio::io_context Context;
    asio::ssl::context Encryption{asio::ssl::context::tls_server};
    // Port 0 lets the system choose, and Address reports the choice. The acceptor listens as soon
    // as it is made, so a client may connect before the thread gets to accept.
    Tcp::acceptor Acceptor{Context, Tcp::endpoint(asio::ip::address_v4::loopback(), 0)};
    // Declared last so that it is joined first, while the members that its loop and the
    // connections use still exist.
    std::jthread Thread;
};

SocketServer::SocketServer(Script script, const std::string& certificateFile)
    : _parts(std::make_unique<Parts>(std::move(script), certificateFile)) {}
SocketServer::~SocketServer() = default;

std::string SocketServer::Address() const {
    return (_parts->IsEncrypted ? "wss://localhost:" : "ws://localhost:") +
           std::to_string(_parts->Acceptor.local_endpoint().port());
}
