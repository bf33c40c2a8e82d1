#pragma once
#include "Web/WebHeaders.h"
#include "Web/WebSocketChunk.h"

#include <chrono>
#include <functional>
#include <memory>
#include <string>

struct WebAddress;

// One WebSocket as the network thread sees it. Calls come from any thread and return at once;
// each calls back on the network thread, with an empty error when it went well.
class SocketConnection {
public:
    using Done = std::function<void(std::string error)>;
    using Received = std::function<void(WebSocketChunk chunk, std::string error)>;

    virtual ~SocketConnection() = default;
    virtual void Open(WebHeaders headers, std::chrono::milliseconds timeLimit, Done done) = 0;
    virtual void Send(std::string text, Done done) = 0;  // one at a time
    // Calls back with every chunk as it arrives, up to the peer's close frame or an error. Reading pauses while too many chunks
    // haven't been released.
    virtual void Listen(Received received) = 0;
    virtual void ReleaseChunk() = 0;
    // Sends a close frame; the peer's is then received like any other chunk. Calls back when the frame has gone out, and again
    // when the connection has closed.
    virtual void Close(int status, std::string reason, Done sent, Done closed) = 0;
    // Drops the connection, but lets a closing handshake that has begun finish.
    virtual void Abort() = 0;
};

// The thread of all WebSockets.
class SocketNetwork {
public:
    // Certificates of the authorities to trust come from a file, or from the system when it is empty.
    explicit SocketNetwork(const std::string& certificateFile = {});
    ~SocketNetwork();

    std::shared_ptr<SocketConnection> NewConnection(const WebAddress& address);

private:
    struct Parts;
    std::unique_ptr<Parts> _parts;
};
