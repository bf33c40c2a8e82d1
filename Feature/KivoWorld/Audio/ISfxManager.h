#pragma once
#include "Audio/AudioAssets.h"
#include "Tasks/Task.h"

// Plays sound effects, with their haptics. An effect that was loaded once stays loaded.
class ISfxManager {
public:
    virtual ~ISfxManager() = default;
    // At once, or as soon as its clip has loaded.
    virtual void Play(const Asset<SfxAsset>& asset, float volumeMultiplier = 1) = 0;
    // Null when the clip can't be loaded.
    virtual Task<std::shared_ptr<AudioClip>> LoadAsync(Asset<SfxAsset> asset, CancelToken token) = 0;
};
