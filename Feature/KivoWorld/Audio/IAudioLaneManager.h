#pragma once
#include "Audio/AudioAssets.h"

// A lane plays one long sound at a time, and crossfades to the next. Its calls return at once.
template <IAudioLaneAsset T>
class IAudioLaneManager {
public:
    virtual ~IAudioLaneManager() = default;
    // What it was last asked to play; empty after a stop.
    virtual Asset<T> Current() const = 0;
    virtual void Play(const Asset<T>& asset, float fadeSeconds, float volumeMultiplier = 1) = 0;
    virtual void Stop(float fadeSeconds) = 0;
    virtual void SetDuckMultiplier(float multiplier, float fadeSeconds) = 0;
};

using IMusicManager = IAudioLaneManager<MusicAsset>;
using IAmbienceManager = IAudioLaneManager<AmbienceAsset>;
