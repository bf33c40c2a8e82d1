#pragma once
#include "Logging/LogOutputs.h"

#include <shared_mutex>

struct IEngioBridgeNativeEndpoints;

// Hands every log record to the host. What is logged meanwhile on the same thread, such as the host's failure, only goes to the
// console: otherwise it would never end.
class BridgeLoggerOutput final : public ILogOutput {
public:
    explicit BridgeLoggerOutput(IEngioBridgeNativeEndpoints& host) : _host(&host) {}
    void Process(const LogRecord& record) override;

    // Returns when no thread is in the host's method any more.
    void Dispose();

private:
    std::shared_mutex _lock;
    IEngioBridgeNativeEndpoints* _host;
};
