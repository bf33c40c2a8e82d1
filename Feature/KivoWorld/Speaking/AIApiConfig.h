#pragma once
#include <algorithm>
#include <string>

struct AIApiConfig {
    std::string WhisperModel = "whisper-1";  // for transcribing without the host
    float MaxRecordingDuration = 60;         // seconds

    float ClampedRecordingDuration() const { return std::max(MaxRecordingDuration, 0.1f); }
};
