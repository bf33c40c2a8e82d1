#include "Web/WebSockets.h"

#include "Web/SocketConnection.h"

WebSockets::WebSockets(Loop& loop, const WebTrust* trust)
    : _loop(loop), _network(std::make_unique<SocketNetwork>(trust ? trust->CertificateFile : "")) {}

WebSockets::~WebSockets() = default;
