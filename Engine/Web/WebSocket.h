#pragma once
#include "Tasks/Task.h"
#include "Web/WebHeaders.h"
#include "Web/WebSocketChunk.h"

#include <chrono>
#include <memory>
#include <stdexcept>
#include <string>

class SocketConnection;
class SocketNetwork;

enum class WebSocketState { None, Connecting, Open, CloseSent, Closed, Aborted };

// The connection couldn't be made, or was lost.
struct WebSocketError : std::runtime_error {
    using std::runtime_error::runtime_error;
};

// One connection, used once, from the loop's thread. Destroying it drops the connection and cancels pending calls.
class WebSocket {
public:
    WebSocket(Loop& loop, std::shared_ptr<SocketNetwork> network);
    ~WebSocket();

    WebHeaders Headers;  // of the opening request
    std::chrono::milliseconds TimeToConnect = std::chrono::seconds(30);

    // Plain ws only goes to this machine. Cancelling drops the connection like Abort, also when it has long been open.
    Task<> Connect(const std::string& url, const CancelToken& token = {});
    // One whole message. The next one may be sent when this has gone out.
    Task<> Send(std::string text);
    // The next piece of what comes in, no larger than asked for. What has arrived is there at once. One call at a time.
    Task<WebSocketChunk> Receive(std::size_t mostBytes);
    // Ends when a close frame has gone out, without waiting for the peer's, which is received like any other chunk.
    Task<> Close(int status, std::string reason = {});
    // Drops the connection, after a closing handshake that has begun. Pending calls are cancelled.
    void Abort();

    WebSocketState State() const;

private:
    struct Shared;
    void Listen();

    Loop& _loop;
    std::shared_ptr<SocketNetwork> _network;
    std::shared_ptr<Shared> _shared;
};
