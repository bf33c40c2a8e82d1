#pragma once
#include "Audio/IAudioLaneManager.h"
#include "Scene/LifetimeScope.h"

class Camera;
class VirtualCamera;

// The scope of one place, below the world's. It makes the place tappable, hands over its cameras, and plays its music and
// ambience for as long as it is loaded.
class KivoWorldCompositionScope final : public LifetimeScope {
protected:
    void Configure(Scope& scope) override;
    void OnDestroyed() override;

private:
    void OnBuilt(Scope& scope);

    Ref<VirtualCamera> _defaultVirtualCamera;
    Ref<Camera> _renderCamera;
    Asset<AmbienceAsset> _ambience;
    Asset<MusicAsset> _music;

    IAmbienceManager* _ambienceManager = nullptr;  // those that were asked to play
    IMusicManager* _musicManager = nullptr;

    using Self = KivoWorldCompositionScope;

public:
    using Serialised =
        Extends<Self, LifetimeScope, &Self::_defaultVirtualCamera, &Self::_renderCamera, &Self::_ambience, &Self::_music>;
};
