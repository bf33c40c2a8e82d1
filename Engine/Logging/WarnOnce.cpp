/*
 * The set of written texts is shared by all channels and threads, and its lock is released before
 * the channel writes.
 */
#include "Logging/WarnOnce.h"

#include "Logging/LoggerChannel.h"

#include <mutex>
#include <set>

void WarnOnce(const LoggerChannel& channel, const std::string& text) {
    static std::mutex lock;
    static std::set<std::string> written;
    {
        const std::lock_guard guard(lock);
        if (!written.insert(text).second) return;
    }
    channel.Warning(text);
}
