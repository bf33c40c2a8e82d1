#pragma once
#include "Audio/AudioAssets.h"

// Plays one haptic at a time, and only while the host has switched haptics on.
class IHapticsManager {
public:
    virtual ~IHapticsManager() = default;
    virtual bool IsEnabled() const = 0;
    virtual void SetEnabled(bool enabled) = 0;
    virtual void Play(const Asset<HapticAsset>& haptic) = 0;
};
