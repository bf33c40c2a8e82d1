#pragma once
#include "Logging/LoggerChannel.h"

// The channels that everybody shares. A feature has its own: const LoggerChannel log("Chess").
struct Log {
    static const LoggerChannel& Default();
    static const LoggerChannel& Engine();  // what the engine itself has to say
    static const LoggerChannel& Assets();
    static const LoggerChannel& ApplicationController();
    static const LoggerChannel& Lifecycle();
    static const LoggerChannel& CommunicationBridge();
};

// A payload in a log message, set apart: a heading, then this.
std::string Fenced(std::string_view text);
