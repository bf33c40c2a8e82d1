/*
 * Runs WebSockets over Boost.Beast on a single network thread that SocketNetwork owns. Every
 * public call of a connection is posted to that thread, so its fields need no lock. Opening goes
 * from the resolver through TCP, TLS and the WebSocket handshake to Opened; after that Read and
 * TakeChunk take turns until a close frame, an error or too many unreleased chunks stop them.
 * Close and the pending read depend on each other through _goodbye and _isReadPutOff.
 */
#include "Web/SocketConnection.h"

#include "Web/SocketLine.h"
#include "Web/WebAddress.h"
#include "Web/WebLimits.h"

#include <thread>

#include <boost/asio/basic_waitable_timer.hpp>
#include <boost/asio/post.hpp>
#include <boost/beast/websocket.hpp>

namespace asio = boost::asio;
namespace websocket = boost::beast::websocket;
using Error = SocketLine::Error;

namespace {

constexpr std::chrono::seconds TimeForGoodbye(5);
constexpr std::size_t LargestChunk = 16384;
// With chunks of at most 16384 bytes, up to 16 MiB can wait unreleased before reading pauses.
constexpr int MostChunksAhead = 1024;

std::string TextOf(Error error) { return error ? error.message() : ""; }

class BeastConnection final : public SocketConnection, public std::enable_shared_from_this<BeastConnection> {
public:
    BeastConnection(asio::io_context& context, asio::ssl::context& encryption, WebAddress address)
        : _address(std::move(address)),
          _resolver(context.get_executor()),
          _timeLimit(context.get_executor()),
          _stream(context, _address.IsEncrypted() ? &encryption : nullptr) {}

    // Starts the time limit and the chain of steps side by side. Whichever ends first reports
    // through Opened, and what comes later finds _opened empty.
    void Open(WebHeaders headers, std::chrono::milliseconds timeLimit, Done done) override {
        Run([this, headers = std::move(headers), timeLimit, done = std::move(done)](auto self) {
            _opened = done;
            _timeLimit.expires_after(timeLimit);
            // Cancelling the timer or setting a new expiry ends this wait with an error, so only a
            // limit that really ran out counts.
            _timeLimit.async_wait([this, self](Error error) {
                if (!error) Opened(asio::error::timed_out);  // whoever waits for that then aborts
            });
            _stream.set_option(websocket::stream_base::decorator([headers](websocket::request_type& request) {
                for (const auto& [name, value] : headers) request.set(name, value);
            }));
            _stream.read_message_max(LargestWebMessage);
            _resolver.async_resolve(_address.Host, _address.Port, [this, self](Error error, const auto& places) {
                // After an Abort the error may still be empty here; Opened then puts
                // operation_aborted in its place.
                if (error || _isAborted) return Opened(error);
                Line().Connect(places, [this, self](Error failure) { failure ? Opened(failure) : Connected(); });
            });
        });
    }

    void Send(std::string text, Done done) override {
        Run([this, text = std::move(text), done = std::move(done)](auto self) {
            // The write reads from _sent until it completes, so the text has to live in the
            // connection. A second Send before that would overwrite it.
            _sent = text;
            _stream.text(true);
            _stream.async_write(asio::buffer(_sent), [self, done](Error error, std::size_t) { done(TextOf(error)); });
        });
    }

    void Listen(Received received) override {
        Run([this, received = std::move(received)](auto) {
            _received = received;
            Read();
        });
    }

    void ReleaseChunk() override {
        Run([this](auto) {
            // Reading resumes only on the step from 1024 to 1023. Below the limit a read is
            // already pending, and the stream allows just one at a time. After the end _received
            // is empty, and nothing is read any more.
            if (_chunksAhead-- == MostChunksAhead && _received) Read();
        });
    }

    // Reports twice: sent once the close frame is written, closed once the handshake is over. If a
    // goodbye was already begun or the stream isn't open, both are called at once.
    void Close(int status, std::string reason, Done sent, Done closed) override {
        Run([this, status, reason = std::move(reason), sent = std::move(sent), closed = std::move(closed)](auto self) {
            _goodbyeSent = sent;
            if (_goodbye != Goodbye::None || !_stream.is_open()) {
                GoodbyeSent({});
                return closed("");
            }
            // The stream counts as open until the close frame has its turn, after any message that is still being written.
            Line().OnWritten = [this] {
                if (!_stream.is_open()) GoodbyeSent({});
            };
            // Set before async_close, because TakeChunk must know that a read aborted from now on
            // was aborted by our own goodbye.
            _goodbye = Goodbye::Said;
            _timeLimit.expires_after(TimeForGoodbye);
            _timeLimit.async_wait([this, self](Error error) {
                if (!error) Line().Disconnect();  // also ends a message that is stuck before the goodbye
            });
            _stream.async_close({websocket::close_code(status), reason}, [this, self, closed](Error error) {
                _timeLimit.cancel();
                // Does nothing when OnWritten has already reported the frame; otherwise it passes
                // on the error that kept the frame from going out.
                GoodbyeSent(error);
                // Has to leave Said before TakeChunk runs, or the chunk would be put off again,
                // this time for good. Answered turns the aborted read into a close chunk, Missed
                // into an error.
                _goodbye = error ? Goodbye::Missed : Goodbye::Answered;
                if (_isReadPutOff) TakeChunk(asio::error::operation_aborted, 0);
                closed(TextOf(error));
            });
        });
    }

    void Abort() override {
        Run([this](auto) {
            _isAborted = true;
            if (_goodbye == Goodbye::Said) return;  // ends by itself, or runs into the time limit of the closing handshake
            _resolver.cancel();
            Line().Disconnect();
        });
    }

private:
    enum class Goodbye { None, Said, Answered, Missed };

    SocketLine& Line() { return _stream.next_layer(); }

    // Callbacks hold this connection until the last of them has run.
    void Run(std::function<void(std::shared_ptr<BeastConnection>)> work) {
        // Posts even when called on the network thread, so work never runs inside the caller. The
        // copy of self keeps the connection alive until the work has run.
        asio::post(_stream.get_executor(), [self = shared_from_this(), work = std::move(work)] { work(self); });
    }

    void Connected() {
        Line().Encrypt(_address.Host, [this, self = shared_from_this()](Error error) {
            if (error) return Opened(error);
            _stream.async_handshake(_answer, _address.Host + ":" + _address.Port, _address.Target,
                                    [this, self](Error failure) { Opened(failure); });
        });
    }

    // The single end of every attempt to open. An Abort that came while the last step succeeded
    // still makes it a failure.
    void Opened(Error error) {
        if (!_opened) return;
        _timeLimit.cancel();
        if (_isAborted && !error) error = asio::error::operation_aborted;
        const bool isRefused = error == websocket::error::upgrade_declined;
        const auto why = isRefused ? "the server refused the WebSocket with HTTP status " + std::to_string(_answer.result_int())
                                   : TextOf(error);
        // Empties _opened before the call, so the result is reported once.
        std::exchange(_opened, {})(why);
    }

    void GoodbyeSent(Error error) {
        if (_goodbyeSent) std::exchange(_goodbyeSent, {})(TextOf(error));
    }

    void Read() {
        _stream.async_read_some(asio::buffer(_buffer),
                                [this, self = shared_from_this()](Error error, std::size_t count) { TakeChunk(error, count); });
    }

    // Turns the end of a read into a chunk for the listener and starts the next read. A close
    // frame from the peer, or an answered goodbye, counts as a chunk with IsClose and no error.
    // CloseStatus is set only when the frame carried a status.
    void TakeChunk(Error error, std::size_t count) {
        // The stream itself reads the answer to our goodbye; whoever waits for a chunk gets it from there.
        _isReadPutOff = error == asio::error::operation_aborted && _goodbye == Goodbye::Said;
        if (_isReadPutOff) return;
        WebSocketChunk chunk;
        if (!error) {
            chunk.Data.assign(_buffer, 0, count);
            chunk.IsEndOfMessage = _stream.is_message_done();
        } else if (error == websocket::error::closed || _goodbye == Goodbye::Answered) {
            chunk.IsClose = true;
            if (const int status = _stream.reason().code) chunk.CloseStatus = status;
            error = {};
        }
        // The last delivery takes _received away, so neither ReleaseChunk nor another read can
        // follow it.
        if (error || chunk.IsClose) return std::exchange(_received, {})(std::move(chunk), TextOf(error));
        _received(std::move(chunk), "");
        if (++_chunksAhead < MostChunksAhead) Read();
    }

    const WebAddress _address;
    asio::ip::basic_resolver<asio::ip::tcp, SocketLine::executor_type> _resolver;
    asio::basic_waitable_timer<std::chrono::steady_clock, asio::wait_traits<std::chrono::steady_clock>, SocketLine::executor_type>
        _timeLimit;  // of the opening handshake, later of the closing one
    websocket::stream<SocketLine, false> _stream;
    websocket::response_type _answer;  // to the opening request
    Done _opened, _goodbyeSent;
    Received _received;
    std::string _sent;
    std::string _buffer = std::string(LargestChunk, '\0');
    int _chunksAhead = 0;  // delivered, and not yet released
    Goodbye _goodbye = Goodbye::None;
    bool _isAborted = false;
    bool _isReadPutOff = false;
};

}  // namespace

// The order of the members matters: Thread comes last because it runs Context as soon as it
// starts. Work keeps run() from returning while no connection has anything to do.
struct SocketNetwork::Parts {
    asio::io_context Context{1};
    asio::ssl::context Encryption{asio::ssl::context::tls_client};
    asio::executor_work_guard<asio::io_context::executor_type> Work{Context.get_executor()};
    std::jthread Thread{[this] { Context.run(); }};
};

SocketNetwork::SocketNetwork(const std::string& certificateFile) : _parts(std::make_unique<Parts>()) {
    _parts->Encryption.set_verify_mode(asio::ssl::verify_peer);
    if (certificateFile.empty())
        _parts->Encryption.set_default_verify_paths();
    else
        _parts->Encryption.load_verify_file(certificateFile);
}

// Callbacks still queued are dropped, not run. The thread must have ended before Context is
// destroyed.
SocketNetwork::~SocketNetwork() {
    _parts->Context.stop();
    _parts->Thread.join();
}

std::shared_ptr<SocketConnection> SocketNetwork::NewConnection(const WebAddress& address) {
    return std::make_shared<BeastConnection>(_parts->Context, _parts->Encryption, address);
}
