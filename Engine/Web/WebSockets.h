/*
 * Hands the same loop and network to each WebSocket; the loop is held by reference and must
 * outlive this.
 */
#pragma once
#include "Web/WebSocket.h"
#include "Web/WebTrust.h"

#include <memory>

// Makes WebSockets, which share one network thread.
class WebSockets {
public:
    explicit WebSockets(Loop& loop, const WebTrust* trust = nullptr);

    std::unique_ptr<WebSocket> New() { return std::make_unique<WebSocket>(_loop, _network); }

private:
    Loop& _loop;
    std::shared_ptr<SocketNetwork> _network;
};
