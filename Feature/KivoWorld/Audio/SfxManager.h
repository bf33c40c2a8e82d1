/*
 * Declares the effect player and its store of loaded clips. The store grows with each effect
 * loaded and is emptied on disposal, when a clip can leave memory unless somebody else holds its
 * handle.
 */
#pragma once
#include "Audio/AudioClipRegistry.h"
#include "Audio/ISfxManager.h"
#include "Injection/EntryPoints.h"

class AudioSource;
class IHapticsManager;

// Effects overlap on one shared source.
class SfxManager final : public ISfxManager, public IStartable, public Living {
public:
    SfxManager(const Ref<AudioSource>& oneShotSource, const AudioConfig& config, IAudioClipRegistry& clips,
               IHapticsManager& haptics)
        : _source(oneShotSource), _config(config), _clips(clips), _haptics(haptics) {}
    void Start() override;
    void Dispose() { _loaded.clear(); }

    void Play(const Asset<SfxAsset>& asset, float volumeMultiplier = 1) override;
    Task<AudioClipHandle> LoadAsync(Asset<SfxAsset> asset, CancelToken token) override;

private:
    Task<> PlayWhenLoadedAsync(Asset<SfxAsset> asset, float volumeMultiplier);

    Ref<AudioSource> _source;
    const AudioConfig& _config;
    IAudioClipRegistry& _clips;
    IHapticsManager& _haptics;
    // Keyed by the asset object, not its path. Holding the asset keeps it alive, so its address
    // can't pass to another asset while the entry exists.
    std::map<std::shared_ptr<SfxAsset>, AudioClipHandle> _loaded;
};
