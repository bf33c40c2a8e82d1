#pragma once
#include "Messaging/Event.h"
#include "Tasks/Task.h"

#include <string>

class IServiceMappingProvider;

// Carries the frames of a conversation. All events come on the main thread.
class IParlavoSocket {
public:
    virtual ~IParlavoSocket() = default;
    virtual Event<std::string>& OnFrame() = 0;
    virtual Event<int>& OnClosed() = 0;  // 1005 when the connection was lost without a goodbye

    // Fails with std::logic_error before the first connection. Frames that come after Close are dropped.
    virtual void Enqueue(std::string json) = 0;
    // Ends when the connection is open, or fails as it does.
    virtual Task<> Connect(const std::string& uri, const std::string& jwt, const IServiceMappingProvider& provider,
                           CancelToken token) = 0;
    // Sends what is queued, for at most two seconds, and says goodbye.
    virtual Task<> Close(CancelToken token) = 0;
};
