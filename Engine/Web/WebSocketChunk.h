#pragma once
#include <optional>
#include <string>

// A piece of a message that came through a WebSocket, or the other side's goodbye.
struct WebSocketChunk {
    std::string Data;
    bool IsEndOfMessage = false;
    bool IsClose = false;
    std::optional<int> CloseStatus;  // only when the goodbye names one
};
