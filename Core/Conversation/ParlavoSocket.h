/*
 * Declares a socket for text frames: Enqueue takes outgoing JSON, and two events hand out incoming
 * frames and the number that comes with a close. Connect and Close are tasks that take a cancel
 * token.
 */
#pragma once
#include "Conversation/IParlavoSocket.h"
#include "Tasks/TaskQueue.h"

class WebSocket;
class WebSockets;

class ParlavoSocket final : public Living, public IParlavoSocket {
public:
    explicit ParlavoSocket(WebSockets& sockets) : _sockets(sockets) {}

    Event<std::string>& OnFrame() override { return _onFrame; }
    Event<int>& OnClosed() override { return _onClosed; }
    void Enqueue(std::string json) override;
    Task<> Connect(const std::string& uri, const std::string& jwt, const IServiceMappingProvider& provider,
                   CancelToken token) override;
    Task<> Close(CancelToken token) override;

private:
    using Client = std::shared_ptr<WebSocket>;
    using Outbox = TaskQueue<std::string>;

    // These tasks take the client by value, so each shares ownership of the connection it was
    // started with, even if _client is replaced meanwhile.
    Task<> Open(Client client, std::string uri, CancelToken token);
    Task<> Send(Client client, Outbox outbox, CancelToken token);
    Task<> Receive(Client client, CancelToken token);
    Task<int> ReceiveFrames(Client client, CancelToken token);

    // Held by reference, so it must outlive this object.
    WebSockets& _sockets;
    Client _client;
    std::optional<Outbox> _outbox;  // none until the first connection
    std::optional<Task<>> _sendLoop;
    bool _isClosing = false;
    Event<std::string> _onFrame;
    Event<int> _onClosed;
};
