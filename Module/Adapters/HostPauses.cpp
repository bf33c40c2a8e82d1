/*
 * Notes each real change of the pause with its time, until the module takes the list.
 */
#include "Adapters/HostPauses.h"

#include "Audio/AudioDevice.h"

bool HostPauses::Set(bool isPaused, AudioDevice& sound) {
    const std::lock_guard guard(_lock);
    if (std::exchange(_isPaused, isPaused) == isPaused) return false;
    _changes.push_back({isPaused, std::chrono::steady_clock::now()});
    // Done under the lock, so that the sound gets changes from several threads in the same order
    // as the list.
    sound.SetPaused(isPaused);
    return true;
}

bool HostPauses::IsPaused() const {
    const std::lock_guard guard(_lock);
    return _isPaused;
}

std::vector<HostPauses::Change> HostPauses::TakeChanges() {
    const std::lock_guard guard(_lock);
    return std::exchange(_changes, {});
}
