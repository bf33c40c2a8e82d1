/*
 * Passes haptics to the Tremorlux player while the host's switch is on, and remembers the running
 * one so that a new haptic or switching off can stop it. The switch arrives as a message that the
 * constructor subscribes to.
 */
#include "Audio/HapticsManager.h"

#include "Foundation/KivoWorldLog.h"
#include "Host/KivoWorldActivityMessage.h"
#include "Tremorlux/TremorluxPlayer.h"

HapticsManager::HapticsManager(KivoWorldActivityFilter& messages, TremorluxPlayer& player) : _player(player) {
    messages.Subscribe<SetHapticsEnabledPayload>(*this, KivoWorldActivityMessage::SetHapticsEnabled,
                                                 [this](const auto& message) { SetEnabled(message.IsHapticsEnabled); });
}

void HapticsManager::SetEnabled(bool enabled) {
    _isEnabled = enabled;
    if (!enabled) Stop();
}

void HapticsManager::Play(const Asset<HapticAsset>& haptic) {
    // Tested before the null check, so a null haptic isn't logged while haptics are off.
    if (!_isEnabled) return;
    if (!haptic) return KivoWorldLog.Error("HapticsManager: cannot play a null haptic");
    Stop();
    _current = _player.PlayTremorclip(haptic->Text);
}

void HapticsManager::Stop() {
    // The exchange empties _current before the player is called, so a second Stop finds nothing to
    // do.
    if (_current) _player.StopHaptic(std::exchange(_current, nullptr));
}
