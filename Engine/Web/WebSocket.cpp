/*
 * Puts a task interface for the loop's thread on top of SocketConnection. The network's callbacks
 * only post to the loop, holding Shared weakly, so an answer for a socket that is gone does
 * nothing. Arrivals queue in Inbox until Receive asks for one, and Deliver brings the two
 * together. State moves from None through Connecting to Open, perhaps CloseSent, and ends as
 * Closed or Aborted.
 */
#include "Web/WebSocket.h"

#include "Loop/Loop.h"
#include "Web/SocketConnection.h"
#include "Web/WebAddress.h"

#include <deque>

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
    Completion<> Connected, Sent, GoodbyeSent;
    Completion<WebSocketChunk> Received;
    CancelCallback OnCancel;

    // The state changes only when a close frame or an error is taken from here, so that no message before it is lost.
    struct Arrival {
        WebSocketChunk Chunk;
        std::string Error;
    };
    std::deque<Arrival> Inbox;
    std::size_t WantedBytes = 0;  // while somebody waits for a chunk
    bool IsListening = false;

    // Runs both when a chunk arrives and when somebody asks for one, and acts only if both are
    // there. Setting WantedBytes back to 0 makes each Receive get one chunk.
    void Deliver() {
        if (Inbox.empty() || WantedBytes == 0) return;
        auto [chunk, error] = TakeArrival(std::exchange(WantedBytes, 0));
        if (chunk.IsClose) End(WebSocketState::Closed);
        auto waiter = std::move(Received);  // it may ask for the next chunk before this call returns
        if (error.empty()) return void(waiter.Complete(std::move(chunk)));
        // Fails the waiter before the state becomes Aborted, as Fail would otherwise cancel it and
        // the error would be lost.
        Fail(waiter, error);
        End(WebSocketState::Aborted);
    }

    // Hands out at most mostBytes. An arrival of 10 bytes asked for 4 at a time gives 4, 4 and 2;
    // only the last piece carries the arrival's own flags and error, and only then is the chunk
    // released, so slow readers hold back the network.
    Arrival TakeArrival(std::size_t mostBytes) {
        if (std::string& data = Inbox.front().Chunk.Data; data.size() > mostBytes) {
            Arrival first{.Chunk = {.Data = data.substr(0, mostBytes)}};
            data.erase(0, mostBytes);
            return first;
        }
        Arrival whole = std::move(Inbox.front());
        Inbox.pop_front();
        Connection->ReleaseChunk();
        return whole;
    }

    // The common way into Closed and Aborted. After CloseSent, IsOpen stays until the connection
    // reports that it has closed. Connection is null when Connect never got as far as making one.
    void End(WebSocketState how) {
        if (State != WebSocketState::CloseSent) IsOpen.reset();  // a goodbye still has to go out
        State = how;
        OnCancel.Dispose();
        if (Connection) Connection->Abort();
    }

    void GiveUp() {
        // Remembered first, because End overwrites the state.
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
    // A bad address throws here, while the state is still None, so Connect can be called again
    // with another one.
    shared.Connection = _network->NewConnection(WebAddress::Parse(url));
    shared.State = WebSocketState::Connecting;
    shared.IsOpen = _loop.BeginOutsideWork();
    auto connected = shared.Connected.Result();
    shared.Connection->Open(Headers, TimeToConnect, [loop = &_loop, weak = std::weak_ptr(_shared)](const std::string& error) {
        loop->Post([weak, error] {
            const auto shared = weak.lock();
            // The socket may have been given up while this was on its way; a late success must not
            // open it again.
            if (!shared || shared->State != WebSocketState::Connecting) return;
            if (!error.empty()) {
                // The state becomes Closed, not Aborted, so that Fail reports the error instead of
                // cancelling.
                shared->End(WebSocketState::Closed);
                return shared->Fail(shared->Connected, error);
            }
            shared->State = WebSocketState::Open;
            shared->Connected.Complete();
        });
    });
    // The plain reference is enough, as OnCancel is itself a member of Shared.
    shared.OnCancel.Watch(token, [&shared] { shared.GiveUp(); });
    return connected;
}

Task<> WebSocket::Send(std::string text) {
    // Each Send gets a new Completion in the same place, so the one before must have finished.
    // Receive does the same with Received.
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

// The first call starts the listening, later ones only state what they want. Deliver may complete
// the task at once from Inbox. Receiving goes on after our own goodbye, until the peer's close
// frame is taken.
Task<WebSocketChunk> WebSocket::Receive(std::size_t mostBytes) {
    _shared->Received = {};
    auto received = _shared->Received.Result();
    if (_shared->State != WebSocketState::Open && _shared->State != WebSocketState::CloseSent) {
        _shared->Fail(_shared->Received, "The connection isn't open");
        return received;
    }
    if (!std::exchange(_shared->IsListening, true)) Listen();
    _shared->WantedBytes = mostBytes;
    _shared->Deliver();
    return received;
}

void WebSocket::Listen() {
    _shared->Connection->Listen([loop = &_loop, weak = std::weak_ptr(_shared)](WebSocketChunk chunk, std::string error) {
        loop->Post([weak, arrival = Shared::Arrival{std::move(chunk), std::move(error)}]() mutable {
            const auto shared = weak.lock();
            if (!shared) return;
            shared->Inbox.push_back(std::move(arrival));
            shared->Deliver();
        });
    });
}

// GoodbyeSent is never replaced, so a second Close during CloseSent waits for the same goodbye.
// The task ends when the frame has gone out, not when the peer answers; for that answer, keep
// calling Receive.
Task<> WebSocket::Close(int status, std::string reason) {
    auto sent = _shared->GoodbyeSent.Result();
    if (_shared->State != WebSocketState::Open) {
        if (_shared->State != WebSocketState::CloseSent) _shared->GoodbyeSent.Complete();  // there is nothing to close
        return sent;
    }
    _shared->State = WebSocketState::CloseSent;
    const auto onSent = [loop = &_loop, weak = std::weak_ptr(_shared)](const std::string& error) {
        loop->Post([weak, error] {
            const auto shared = weak.lock();
            if (!shared) return;
            error.empty() ? void(shared->GoodbyeSent.Complete()) : shared->Fail(shared->GoodbyeSent, error);
        });
    };
    // Lets go of IsOpen, which End leaves alone after a goodbye. An error doesn't matter here, as
    // the connection is over in either case.
    const auto onClosed = [loop = &_loop, weak = std::weak_ptr(_shared)](const std::string&) {
        loop->Post([weak] {
            if (const auto shared = weak.lock()) shared->IsOpen.reset();
        });
    };
    _shared->Connection->Close(status, std::move(reason), onSent, onClosed);
    return sent;
}
