#pragma once
#include <string>

class LoggerChannel;

// For what comes again and again, as the mistakes of a host do: only the first record of a text is written.
void WarnOnce(const LoggerChannel& channel, const std::string& text);
