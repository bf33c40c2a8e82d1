/*
 * Forwards each record under a shared lock, so several threads can log at once while Dispose waits
 * for them all.
 */
#include "Bridge/BridgeLoggerOutput.h"

#include "Bridge/IEngioBridgeNativeEndpoints.h"
#include "Logging/LoggerChannel.h"

#include <mutex>

static thread_local bool isForwarding = false;

void BridgeLoggerOutput::Process(const LogRecord& record) {
    // This comes before the lock because the thread already holds it when it logs from inside
    // RecordLog, and a shared_mutex must not be locked twice by one thread.
    if (isForwarding) return;
    struct Forwarding {
        Forwarding() { isForwarding = true; }
        // The flag is cleared even if the host's method throws, or the thread would forward
        // nothing more.
        ~Forwarding() { isForwarding = false; }
    } const forwarding;
    const std::shared_lock lock(_lock);
    const std::string& channel = record.Source ? record.Source->Name() : "";
    if (_host) _host->RecordLog(int(record.Level), channel.empty() ? "Default" : channel, record.Message, record.StackTrace);
}

void BridgeLoggerOutput::Dispose() {
    const std::unique_lock lock(_lock);
    _host = nullptr;
}
