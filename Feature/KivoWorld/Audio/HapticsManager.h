/*
 * Holds the haptics switch and the handle of the haptic started last. Disposal goes through
 * SetEnabled, so it stops a running haptic and blocks later ones.
 */
#pragma once
#include "Audio/IHapticsManager.h"
#include "Tasks/Living.h"

class KivoWorldActivityFilter;
class TremorluxPlayer;
struct HapticInfo;

class HapticsManager final : public IHapticsManager, public Living {
public:
    HapticsManager(KivoWorldActivityFilter& messages, TremorluxPlayer& player);
    void Dispose() { SetEnabled(false); }

    bool IsEnabled() const override { return _isEnabled; }
    void SetEnabled(bool enabled) override;
    void Play(const Asset<HapticAsset>& haptic) override;

private:
    void Stop();

    TremorluxPlayer& _player;
    std::shared_ptr<const HapticInfo> _current;
    /* Off until SetEnabled(true); until then Play returns without a sound or a log entry. */
    bool _isEnabled = false;
};
