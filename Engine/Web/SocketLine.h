#pragma once
#include <concepts>
#include <functional>
#include <memory>
#include <string>
#include <utility>

#include <boost/asio/async_result.hpp>
#include <boost/asio/buffer.hpp>
#include <boost/asio/io_context.hpp>
#include <boost/asio/ip/tcp.hpp>
#include <boost/asio/ssl/stream.hpp>
#include <boost/beast/core/role.hpp>

// TCP with or without encryption, as one type with plain callbacks: the WebSocket templates, which take minutes to compile for
// every kind of stream and of callback, are then compiled once. Include it only where the network is spoken to.
class SocketLine {
public:
    using executor_type = boost::asio::io_context::executor_type;
    using Tcp = boost::asio::ip::tcp;
    using Socket = boost::asio::basic_stream_socket<Tcp, executor_type>;
    using Error = boost::system::error_code;
    using Done = std::function<void(Error)>;
    using Moved = std::function<void(Error, std::size_t)>;

    // Without a TLS context the connection is unencrypted.
    SocketLine(boost::asio::io_context& context, boost::asio::ssl::context* encryption);

    void Connect(const Tcp::resolver::results_type& places, Done done);
    // Does the TLS handshake and checks that the certificate is for this host; does nothing without TLS.
    void Encrypt(const std::string& host, Done done);
    void Disconnect();

    std::function<void()> OnWritten;  // after each write that went well, before its own callback

    // The stream interface that Boost.Beast requires.
    executor_type get_executor() { return _socket.get_executor(); }
    template <class Buffers, class Handler>
    auto async_read_some(const Buffers& buffers, Handler&& handler) {
        return boost::asio::async_initiate<Handler, void(Error, std::size_t)>(
            [this](auto then, boost::asio::mutable_buffer into) { Read(into, Erase(std::move(then))); }, handler,
            FirstOf<boost::asio::mutable_buffer>(buffers));
    }
    template <class Buffers, class Handler>
    auto async_write_some(const Buffers& buffers, Handler&& handler) {
        return boost::asio::async_initiate<Handler, void(Error, std::size_t)>(
            [this](auto then, boost::asio::const_buffer from) { Write(from, Erase(std::move(then))); }, handler,
            FirstOf<boost::asio::const_buffer>(buffers));
    }
    template <class Handler>
    friend void async_teardown(boost::beast::role_type, SocketLine& line, Handler&& handler) {
        line.HangUp([then = std::make_shared<std::decay_t<Handler>>(std::forward<Handler>(handler))](Error error) {
            std::move (*then)(error);
        });
    }
    friend void beast_close_socket(SocketLine& line) { line.Disconnect(); }

private:
    // Callbacks of the library can only be moved, those of std::function must be copied.
    template <class Handler>
    static Moved Erase(Handler handler) {
        return [then = std::make_shared<Handler>(std::move(handler))](Error error, std::size_t count) {
            std::move (*then)(error, count);
        };
    }
    template <class Buffer, class Buffers>
    static Buffer FirstOf(const Buffers& buffers) {
        for (auto one = boost::asio::buffer_sequence_begin(buffers); one != boost::asio::buffer_sequence_end(buffers); ++one)
            if (Buffer buffer = *one; buffer.size()) return buffer;
        return {};
    }

    void Read(boost::asio::mutable_buffer into, Moved done);
    void Write(boost::asio::const_buffer from, Moved done);
    void HangUp(Done done);

    Socket _socket;
    std::unique_ptr<boost::asio::ssl::stream<Socket&>> _encrypted;
};
