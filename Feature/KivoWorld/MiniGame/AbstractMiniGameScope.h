#pragma once
#include "Audio/IAudioLaneManager.h"
#include "Scene/LifetimeScope.h"

class Camera;
class VirtualCamera;

// The scope of a mini-game's scene, below the world's.
class AbstractMiniGameScope : public LifetimeScope {
protected:
    void Configure(Scope& scope) override;
    virtual void ConfigureGame(Scope& scope) = 0;
    void OnDestroyed() override;

private:
    void OnBuilt(Scope& scope);

    Ref<VirtualCamera> _defaultVirtualCamera;
    Ref<Camera> _renderCamera;
    Asset<MusicAsset> _music;
    IMusicManager* _musicManager = nullptr;  // if it was asked to play

    using Self = AbstractMiniGameScope;

public:
    using Serialised = Extends<Self, LifetimeScope, &Self::_defaultVirtualCamera, &Self::_renderCamera, &Self::_music>;
};
