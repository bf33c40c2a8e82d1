// A haptic clip: how strongly and how sharply a device vibrates over time. The field names are those of the clip files.
#pragma once
#include <optional>
#include <string_view>
#include <vector>

struct CurvePoint {
    float time = 0;       // seconds from the clip's start
    float intensity = 0;  // 0 to 1
    float sharpness = 0;  // 0 to 1
};

struct HapticEditorSettings {
    float noAmplitudeControlAndroidThreshold = 0;
    bool forceSmoothIOS = false;
    int sharpnessMode = 0;  // 1: every point takes the constant value
    float constantSharpnessValue = 0;
};

struct HapticData {
    std::vector<CurvePoint> curve;
    std::optional<HapticEditorSettings> settings = HapticEditorSettings();
};

struct Tremorclip {
    static Tremorclip FromJson(std::string_view json);  // throws JsonError

    HapticData data;
};
