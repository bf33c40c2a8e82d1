/*
 * Holds the channels that the whole process shares. The first call of an accessor builds them all
 * together, which C++ makes sure happens once even with several threads, and the references stay
 * valid until the process ends.
 */
#include "Logging/Log.h"

namespace {

struct Channels {
    // Without its name, the prefix is empty.
    LoggerChannel Default{"Default", false};
    LoggerChannel Engine{"Engio"};
    LoggerChannel Assets{"Assets"};
    LoggerChannel ApplicationController{"AppController"};
    LoggerChannel Lifecycle{"Lifecycle"};
    LoggerChannel CommunicationBridge{"CommBridge"};
};

const Channels& All() {
    static const auto& channels = *new Channels;  // never destroyed: other statics may still log
    return channels;
}

}  // namespace

const LoggerChannel& Log::Default() { return All().Default; }
const LoggerChannel& Log::Engine() { return All().Engine; }
const LoggerChannel& Log::Assets() { return All().Assets; }
const LoggerChannel& Log::ApplicationController() { return All().ApplicationController; }
const LoggerChannel& Log::Lifecycle() { return All().Lifecycle; }
const LoggerChannel& Log::CommunicationBridge() { return All().CommunicationBridge; }

// The leading line break puts the fence at the start of a line, the only place where the console
// recognizes it.
std::string Fenced(std::string_view text) { return "\n```\n" + std::string(text) + "\n```"; }
