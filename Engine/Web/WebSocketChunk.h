#pragma once
#include <optional>
#include <string>

// A piece of a message that came through a WebSocket, or the peer's close frame.
struct WebSocketChunk {
    std::string Data;
    bool IsEndOfMessage = false;
    bool IsClose = false;
    std::optional<int> CloseStatus;  // only when the close frame has one
};
