/*
 * Turns the enums of a call into their wire texts.
 */
#include "Conversation/VideoCallEnums.h"

std::string WireName(VideoCallAudioFormat format) {
    // Indexed by the enum's number, so the order must match its declaration: Base64PCM1624KHz is
    // 1.
    constexpr const char* names[] = {"base64-mp3", "base64-pcm16-24kHz", "base64-pcm16-16kHz", "base64-opus"};
    return names[int(format)];
}

std::string WireName(TurnDecisionMode mode) { return mode == TurnDecisionMode::Client ? "client" : "backend"; }

std::string WireName(ProgressionMechanic mechanic) {
    return mechanic == ProgressionMechanic::ProgressBar ? "progress_bar" : "xp_goal";
}
