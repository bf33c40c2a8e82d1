#include "Logging/Log.h"

// Never destroyed: other statics may still log at the end of the process.
static const LoggerChannel& Shared(const char* name, bool showsName = true) { return *new LoggerChannel(name, showsName); }

const LoggerChannel& Log::Default() {
    static const LoggerChannel& channel = Shared("Default", false);
    return channel;
}
const LoggerChannel& Log::Engine() {
    static const LoggerChannel& channel = Shared("Engio");
    return channel;
}
const LoggerChannel& Log::Assets() {
    static const LoggerChannel& channel = Shared("Assets");
    return channel;
}
const LoggerChannel& Log::ApplicationController() {
    static const LoggerChannel& channel = Shared("AppController");
    return channel;
}
const LoggerChannel& Log::Lifecycle() {
    static const LoggerChannel& channel = Shared("Lifecycle");
    return channel;
}
const LoggerChannel& Log::CommunicationBridge() {
    static const LoggerChannel& channel = Shared("CommBridge");
    return channel;
}

std::string Fenced(std::string_view text) { return "\n```\n" + std::string(text) + "\n```"; }
