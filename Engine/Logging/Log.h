#pragma once
#include "Logging/LoggerChannel.h"

// The channels that everybody shares. A feature has its own: const LoggerChannel log("Chess").
struct Log {
    static const LoggerChannel& Default();
    static const LoggerChannel& Engine();  // the engine's own records
    static const LoggerChannel& Assets();
    static const LoggerChannel& ApplicationController();
    static const LoggerChannel& Lifecycle();
    static const LoggerChannel& CommunicationBridge();
};

// Sets a payload apart from the rest of a log message.
std::string Fenced(std::string_view text);
