#pragma once

// What a microphone button shows.
enum class SpeakingMicState {
    Idle,
    Recording,
    Processing,  // waits for the reply
    Disabled,    // the character is talking
};
