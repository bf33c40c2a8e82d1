#pragma once
#include "Web/WebHeaders.h"
#include "Web/WebSocketChunk.h"

#include <cstddef>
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
    virtual void Open(WebHeaders headers, Done done) = 0;
    virtual void Send(std::string text, Done done) = 0;                  // one at a time
    virtual void Receive(std::size_t mostBytes, Received received) = 0;  // one at a time
    // Sends a close frame; the peer's is then received like any other chunk. Calls back when the connection has closed.
    virtual void Close(int status, std::string reason, Done done) = 0;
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
