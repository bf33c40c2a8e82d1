#pragma once
#include "Tasks/Task.h"
#include "Web/WebRequest.h"
#include "Web/WebResponse.h"
#include "Web/WebTrust.h"

#include <memory>

class WebTransfers;

// Sends HTTP requests, any number at a time. Bodies come decoded, and plain http only goes to this machine. Redirects are
// followed, but neither the authorisation nor a body goes to another server.
class WebClient {
public:
    explicit WebClient(Loop& loop, const WebTrust* trust = nullptr);
    ~WebClient();  // cancels pending requests

    // Never fails: what went wrong stands in the response. Cancelling ends the transfer too.
    Task<WebResponse> Send(WebRequest request, const CancelToken& token = {});

private:
    struct Waiting;
    Loop& _loop;
    std::shared_ptr<Waiting> _waiting;
    std::unique_ptr<WebTransfers> _transfers;
};
