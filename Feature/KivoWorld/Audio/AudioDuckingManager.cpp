/*
 * Counts open duck handles and moves both lanes when the count leaves or reaches zero. With two
 * handles, 0 to 1 lowers the lanes, 1 to 2 and 2 to 1 leave them alone, and 1 to 0 brings them
 * back to 1.
 */
#include "Audio/AudioDuckingManager.h"

#include "Common/Errors.h"

DuckHandle AudioDuckingManager::Duck() {
    if (Ended().IsCancelled()) throw ObjectDisposed("AudioDuckingManager");
    if (_handles++ == 0) SetLanes(_config.DuckMultiplier, _config.DuckInSeconds);
    // A handle may outlive the manager, so it holds a Ref and tests it before the release.
    return DuckHandle([manager = Ref(*this)] {
        if (manager) manager->Release();
    });
}

void AudioDuckingManager::Release() {
    if (--_handles == 0) SetLanes(1, _config.DuckOutSeconds);
}

void AudioDuckingManager::SetLanes(float multiplier, float fadeSeconds) {
    _music.SetDuckMultiplier(multiplier, fadeSeconds);
    _ambience.SetDuckMultiplier(multiplier, fadeSeconds);
}
