/*
 * Carries text frames over one web socket at a time, with one loop that sends from a queue and one
 * that receives. Connect replaces the client and the queue, and Open starts both loops once the
 * connection stands. Each loop keeps the client it was started with, so the receive loop can tell
 * that it has been replaced and then ends silently. Close lets the send loop run out before it
 * says goodbye.
 */
#include "Conversation/ParlavoSocket.h"

#include "Logging/Failure.h"
#include "Logging/Log.h"
#include "Records/EnumNames.h"
#include "ServiceMap/IServiceMappingProvider.h"
#include "Tasks/WhenAll.h"
#include "Web/WebSockets.h"

namespace {

constexpr std::size_t ChunkSize = 8192;
constexpr double SecondsToSendTheRest = 2;
constexpr int NormalClosure = 1000, NoStatus = 1005;
constexpr const char* NotConnected = "The socket hasn't connected";

// A failed send is reported by Close, if that still waits for it. A lost connection is reported by the receive loop.
Task<> ObserveSendFailure(Task<> sendLoop) {
    try {
        co_await sendLoop;
    } catch (const WebSocketError&) {}
}

}  // namespace

void ParlavoSocket::Enqueue(std::string json) {
    if (!_outbox) throw std::logic_error(NotConnected);
    // This only queues. Frames pushed while the connection is still being made wait until Open
    // starts the send loop.
    _outbox->Push(std::move(json));
}

Task<> ParlavoSocket::Connect(const std::string& uri, const std::string& jwt, const IServiceMappingProvider& provider,
                              CancelToken token) {
    if (_client) _client->Abort();
    _client = _sockets.New();
    _outbox.emplace();
    _sendLoop.reset();
    _isClosing = false;
    auto& headers = _client->Headers;
    headers.Set("Authorization", "Bearer " + jwt);
    headers.Set("Content-Type", "application/json");
    headers.Set("Accept", "application/json");
    headers.Set("Accept-Encoding", "gzip, deflate");
    provider.Apply(headers);
    // The preparation above is done when Connect returns. Open takes the address by value, because
    // a coroutine can outlive the string its caller passed.
    return Open(_client, uri, std::move(token));
}

Task<> ParlavoSocket::Open(Client client, std::string uri, CancelToken token) {
    token.ThrowIfCancelled();
    co_await client->Connect(uri, token);
    if (client != _client) throw Cancelled();  // another connection has taken its place
    // Kept in a field so that Close can wait for the rest to be sent.
    _sendLoop = Send(client, *_outbox, token);
    ObserveSendFailure(*_sendLoop).Forget();
    Receive(client, token).Forget();
}

Task<> ParlavoSocket::Send(Client client, Outbox outbox, CancelToken token) {
    while (auto frame = co_await outbox.Next(token)) co_await client->Send(std::move(*frame)).Until(token);
}

Task<> ParlavoSocket::Receive(Client client, CancelToken token) {
    std::string ending;
    int status = NoStatus;
    try {
        status = co_await ReceiveFrames(client, token);
        if (status == NoStatus) ending = "exited without a close frame (state " + std::string(EnumName(client->State())) + ")";
    } catch (const Cancelled&) { co_return; } catch (...) {
        const Failure failure(std::current_exception());
        ending = "died (" + failure.Type + ": " + failure.Message + ")";
    }
    // A replaced connection ends silently, or its end would pass for that of the new one.
    if (client != _client) co_return;
    if (!ending.empty()) {
        // Losing the connection is expected during our own close or after a cancel, so nobody is
        // told. A goodbye from the other side leaves the text empty and is always passed on.
        if (_isClosing || token.IsCancelled()) co_return;
        Log::Default().Info("ParlavoSocket: receive loop " + ending + "; notifying subscribers");
    }
    _onClosed.Raise(status);
}

// Ends with the status of the other side's goodbye, or without one when the connection is no longer open.
Task<int> ParlavoSocket::ReceiveFrames(Client client, CancelToken token) {
    std::string message;
    while (!token.IsCancelled() && client == _client && client->State() == WebSocketState::Open) {
        message.clear();
        // A message may come in several chunks. If only the third is marked as the end, all three
        // are joined and raised as one frame.
        for (bool isWhole = false; !isWhole;) {
            const auto chunk = co_await client->Receive(ChunkSize).Until(token);
            // A goodbye without a status counts as 1000, which keeps 1005 for a connection that
            // was lost.
            if (chunk.IsClose) co_return chunk.CloseStatus.value_or(NormalClosure);
            message += chunk.Data;
            isWhole = chunk.IsEndOfMessage;
        }
        // What a listener throws leaves the loop here and ends it like a failed connection.
        _onFrame.RaiseOrThrow(message);
    }
    co_return NoStatus;
}

Task<> ParlavoSocket::Close(CancelToken token) {
    if (_isClosing) co_return;
    if (!_outbox) throw std::logic_error(NotConnected);
    // A new Connect may replace the field during the waits below; the goodbye must still go to
    // this client.
    const Client client = _client;
    // Set before the first wait, so that the receive loop takes what follows as intended and a
    // second Close returns at once.
    _isClosing = true;
    _outbox->Close();
    try {
        // Closing the queue lets the send loop end by itself once it is empty. Failure or timeout
        // here is only logged, so the goodbye is still tried.
        if (_sendLoop) co_await WithTimeout(*_sendLoop, SecondsToSendTheRest, Clock::Game);
    } catch (...) {
        const Failure failure(std::current_exception());
        Log::Default().Info("ParlavoSocket: send loop ended with " + failure.Type + " during close");
    }
    if (client->State() != WebSocketState::Open) co_return;
    token.ThrowIfCancelled();
    co_await client->Close(NormalClosure).Until(token);
}
