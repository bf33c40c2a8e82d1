#pragma once
#include "Audio/AudioAssets.h"
#include "Tasks/Task.h"

class AssetLoader;

// All who hold the handle of a clip share one load, and the clip leaves memory with the last of them.
using AudioClipHandle = std::shared_ptr<AudioClip>;

class IAudioClipRegistry {
public:
    virtual ~IAudioClipRegistry() = default;
    // Null for an empty reference, when the wait is cancelled, and when the load fails; only the last is logged.
    virtual Task<AudioClipHandle> LoadAsync(AssetReferenceAudioClip reference, CancelToken token) = 0;
};

class AudioClipRegistry final : public IAudioClipRegistry, public Living {
public:
    explicit AudioClipRegistry(AssetLoader& loader) : _loader(loader) {}
    Task<AudioClipHandle> LoadAsync(AssetReferenceAudioClip reference, CancelToken token) override;

private:
    AssetLoader& _loader;
};
