#include "Web/WebSocket.h"

#include "Loop/Loop.h"
#include "Web/SocketConnection.h"
#include "Web/WebAddress.h"

namespace {

// Whoever has stopped waiting needn't hear that the line broke.
template <class Result>
Task<> HearFailure(Task<Result> task) {
    try {
        co_await task;
    } catch (const WebSocketError&) {  // for those who still wait
    }
}

}  // namespace

// What the network's answers find when they reach the main thread, unless the socket is gone.
struct WebSocket::Shared {
    std::shared_ptr<SocketConnection> Connection;
    std::shared_ptr<void> IsOpen;
    WebSocketState State = WebSocketState::None;
    Completion<> Connected, Sent;
    Completion<WebSocketChunk> Received;
    CancelCallback OnCancel;

    void End(WebSocketState how) {
        if (State != WebSocketState::CloseSent) IsOpen.reset();  // a goodbye still has to go out
        State = how;
        OnCancel.Dispose();
        if (Connection) Connection->Abort();
    }

    void GiveUp() {
        const bool wasConnecting = State == WebSocketState::Connecting;
        End(WebSocketState::Aborted);
        if (wasConnecting) Connected.Cancel();
    }

    // An error of a line that was given up is no news.
    template <class Result>
    void Fail(Completion<Result>& waiter, const std::string& why) {
        if (State == WebSocketState::Aborted)
            waiter.Cancel();
        else if (waiter.Fail(WebSocketError(why)))
            HearFailure(waiter.Result()).Forget();
    }
};

WebSocket::WebSocket(Loop& loop, std::shared_ptr<SocketNetwork> network)
    : _loop(loop), _network(std::move(network)), _shared(std::make_shared<Shared>()) {}

WebSocket::~WebSocket() { _shared->GiveUp(); }

void WebSocket::Abort() { _shared->GiveUp(); }

WebSocketState WebSocket::State() const { return _shared->State; }

Task<> WebSocket::Connect(const std::string& url, const CancelToken& token) {
    auto& shared = *_shared;
    if (shared.State != WebSocketState::None) throw std::logic_error("A WebSocket connects only once");
    shared.Connection = _network->NewConnection(WebAddress::Parse(url));
    shared.State = WebSocketState::Connecting;
    shared.IsOpen = _loop.BeginOutsideWork();
    auto connected = shared.Connected.Result();
    shared.Connection->Open(Headers, [loop = &_loop, weak = std::weak_ptr(_shared)](const std::string& error) {
        loop->Post([weak, error] {
            const auto shared = weak.lock();
            if (!shared || shared->State != WebSocketState::Connecting) return;
            if (!error.empty()) {
                shared->End(WebSocketState::Closed);
                return shared->Fail(shared->Connected, error);
            }
            shared->State = WebSocketState::Open;
            shared->Connected.Complete();
        });
    });
    shared.OnCancel.Watch(token, [&shared] { shared.GiveUp(); });
    return connected;
}

Task<> WebSocket::Send(std::string text) {
    _shared->Sent = {};
    auto sent = _shared->Sent.Result();
    if (_shared->State != WebSocketState::Open) {
        _shared->Fail(_shared->Sent, "The connection isn't open");
        return sent;
    }
    _shared->Connection->Send(std::move(text), [loop = &_loop, weak = std::weak_ptr(_shared)](const std::string& error) {
        loop->Post([weak, error] {
            const auto shared = weak.lock();
            if (!shared) return;
            error.empty() ? void(shared->Sent.Complete()) : shared->Fail(shared->Sent, error);
        });
    });
    return sent;
}

Task<WebSocketChunk> WebSocket::Receive(std::size_t mostBytes) {
    _shared->Received = {};
    auto received = _shared->Received.Result();
    if (_shared->State != WebSocketState::Open && _shared->State != WebSocketState::CloseSent) {
        _shared->Fail(_shared->Received, "The connection isn't open");
        return received;
    }
    _shared->Connection->Receive(mostBytes,
                                 [loop = &_loop, weak = std::weak_ptr(_shared)](WebSocketChunk chunk, const std::string& error) {
                                     loop->Post([weak, chunk = std::move(chunk), error]() mutable {
                                         const auto shared = weak.lock();
                                         if (!shared) return;
                                         if (chunk.IsClose) shared->End(WebSocketState::Closed);
                                         if (error.empty()) return void(shared->Received.Complete(std::move(chunk)));
                                         shared->Fail(shared->Received, error);
                                         shared->End(WebSocketState::Aborted);
                                     });
                                 });
    return received;
}

void WebSocket::Close(int status, std::string reason) {
    if (_shared->State != WebSocketState::Open) return;
    _shared->State = WebSocketState::CloseSent;
    _shared->Connection->Close(status, std::move(reason), [loop = &_loop, weak = std::weak_ptr(_shared)](const std::string&) {
        loop->Post([weak] {
            if (const auto shared = weak.lock()) shared->IsOpen.reset();
        });
    });
}
