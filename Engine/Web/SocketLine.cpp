/*
 * Carries bytes over one TCP socket, through a TLS layer when there is one. Connect comes first,
 * then Encrypt, and then the WebSocket stream reads and writes through Read and Write. Each of
 * them chooses the path by whether _encrypted is set.
 */
#include "Web/SocketLine.h"

#include <boost/asio/connect.hpp>
#include <boost/asio/ssl/host_name_verification.hpp>

namespace asio = boost::asio;

SocketLine::SocketLine(asio::io_context& context, asio::ssl::context* encryption) : _socket(context.get_executor()) {
    // The TLS stream only refers to _socket, so connecting and closing the socket serve both
    // paths.
    if (encryption) _encrypted = std::make_unique<asio::ssl::stream<Socket&>>(_socket, *encryption);
}

void SocketLine::Connect(const Tcp::resolver::results_type& places, Done done) {
    asio::async_connect(_socket, places, [this, done = std::move(done)](Error error, const Tcp::endpoint&) {
        if (!error) _socket.set_option(Tcp::no_delay(true), error);
        done(error);
    });
}

void SocketLine::Encrypt(const std::string& host, Done done) {
    if (!_encrypted) return done({});
    // Names the host in the TLS greeting, so that a server with several certificates can choose
    // the right one.
    SSL_set_tlsext_host_name(_encrypted->native_handle(), host.c_str());
    _encrypted->set_verify_callback(asio::ssl::host_name_verification(host));
    _encrypted->async_handshake(asio::ssl::stream_base::client, std::move(done));
}

void SocketLine::Disconnect() {
    Error ignored;
    _socket.close(ignored);
}

void SocketLine::Read(asio::mutable_buffer into, Moved done) {
    _encrypted ? _encrypted->async_read_some(into, std::move(done)) : _socket.async_read_some(into, std::move(done));
}

void SocketLine::Write(asio::const_buffer from, Moved done) {
    Moved written = [this, done = std::move(done)](Error error, std::size_t count) {
        if (!error && OnWritten) OnWritten();
        done(error, count);
    };
    _encrypted ? _encrypted->async_write_some(from, std::move(written)) : _socket.async_write_some(from, std::move(written));
}

void SocketLine::HangUp(Done done) {
    // The result of the TLS shutdown is ignored, since the socket is closed either way; done gets
    // the error of the close.
    const auto hangUp = [this, done = std::move(done)](Error) {
        Error error;
        _socket.shutdown(Tcp::socket::shutdown_both, error);
        _socket.close(error);
        done(error);
    };
    // Posted, because the library doesn't expect a completion to run inside the call that started
    // it.
    _encrypted ? _encrypted->async_shutdown(hangUp) : asio::post(get_executor(), [hangUp] { hangUp({}); });
}
