/*
 * Plays effects once their clips are there, and keeps the clips for the next time. Preloading and
 * playing both go through LoadAsync, which looks in _loaded before it asks the registry, so a
 * preloaded effect starts without a new load.
 */
#include "Audio/SfxManager.h"

#include "Audio/AudioSource.h"
#include "Audio/IHapticsManager.h"
#include "Foundation/KivoWorldLog.h"

void SfxManager::Start() {
    for (const auto& asset : _config.PreloadSfx) LoadAsync(asset, Ended()).Forget();
}

void SfxManager::Play(const Asset<SfxAsset>& asset, float volumeMultiplier) {
    if (Ended().IsCancelled()) return;
    if (!asset) return KivoWorldLog.Error("SfxManager: cannot play a null SfxAsset");
    PlayWhenLoadedAsync(asset, volumeMultiplier).Forget();
}

Task<AudioClipHandle> SfxManager::LoadAsync(Asset<SfxAsset> asset, CancelToken token) {
    if (!asset || Ended().IsCancelled()) co_return nullptr;
    if (const auto found = _loaded.find(asset.Share()); found != _loaded.end()) co_return found->second;

    auto clip = co_await _clips.LoadAsync(asset->Clip, token);
    // Dispose has cleared the map by now, and a late clip mustn't fill it again.
    if (Ended().IsCancelled()) co_return nullptr;
    // Two calls for one asset can both be waiting above. The first to finish is stored, and the
    // other gets the stored handle instead of its own.
    if (clip) co_return _loaded.try_emplace(asset.Share(), std::move(clip)).first->second;
    // The registry's own entry names the clip; this one names the asset, and also covers an empty
    // clip reference, which the registry doesn't log.
    if (!token.IsCancelled()) KivoWorldLog.Error("SfxManager: could not load clip for '" + SoundName(asset.Path()) + "'");
    co_return nullptr;
}

Task<> SfxManager::PlayWhenLoadedAsync(Asset<SfxAsset> asset, float volumeMultiplier) {
    const auto clip = co_await LoadAsync(asset, Ended());
    if (!clip) co_return;
    // A gain of 0.8, a multiplier of 0.5 and an SfxVolume of 1 give 0.4.
    const float volume = asset->Gain * volumeMultiplier * _config.SfxVolume;
    if (const auto source = _source.Lock()) source->PlayOneShot(clip, volume);
    // Reached once the clip has loaded, so the haptic starts with the sound. An effect turned down
    // to 0 gives no haptic either.
    if (asset->Haptic && volume > 0 && asset->HapticStrength > 0) _haptics.Play(asset->Haptic);
}
