#pragma once
#include "Assets/Asset.h"
#include "Lifecycle/ActivityLifecycleScope.h"

class AudioSource;
struct KivoWorldSettings;

// A facility for tools and tests. Its rows come last, so they hide the world's own.
struct KivoWorldOverrides {
    std::function<void(Scope& world)> Install;
};

// Puts the world's services together, anew for each launch.
class KivoWorldActivityLifecycleScope final : public ActivityLifecycleScope {
protected:
    void Configure(Scope& scope) override;

private:
    Asset<KivoWorldSettings> _settings;
    Ref<AudioSource> _ttsAudioSource, _sfxOneShotSource;
    Ref<AudioSource> _musicSourceA, _musicSourceB, _ambienceSourceA, _ambienceSourceB;

    using Self = KivoWorldActivityLifecycleScope;

public:
    using Serialised = Extends<Self, LifetimeScope, &Self::_settings, &Self::_ttsAudioSource, &Self::_sfxOneShotSource,
                               &Self::_musicSourceA, &Self::_musicSourceB, &Self::_ambienceSourceA, &Self::_ambienceSourceB>;
};
