/*
 * Builds the one shared network; without a trust, no certificate file is named.
 */
#include "Web/WebSockets.h"

#include "Web/SocketConnection.h"

WebSockets::WebSockets(Loop& loop, const WebTrust* trust)
    : _loop(loop), _network(std::make_shared<SocketNetwork>(trust ? trust->CertificateFile : "")) {}
