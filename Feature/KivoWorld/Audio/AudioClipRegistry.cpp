/*
 * Awaits a clip from the asset loader and turns cancellation and load errors into null, so callers
 * test the handle instead of catching. No clip is kept here, so it's up to the caller to hold on
 * to the handle.
 */
#include "Audio/AudioClipRegistry.h"

#include "Assets/AssetLoader.h"
#include "Audio/AudioClip.h"
#include "Foundation/KivoWorldLog.h"

Task<AudioClipHandle> AudioClipRegistry::LoadAsync(AssetReferenceAudioClip reference, CancelToken token) {
    if (!reference.IsKeyValid()) co_return nullptr;
    const std::string failed = "Failed to load audio clip (" + reference.RuntimeKey() + ")";
    try {
        // The loader can also come back with null without throwing, which is logged as a failure
        // too.
        if (auto clip = co_await _loader.Load(reference, token)) co_return clip;
        KivoWorldLog.Error(failed);
    } catch (const Cancelled&) {  // NOLINT(bugprone-empty-catch): the caller has lost interest
    } catch (const std::exception& failure) { KivoWorldLog.Error(failed + ": " + failure.what()); }
    co_return nullptr;
}
