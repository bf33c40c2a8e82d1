/*
 * Plays a sound on interaction. The asset comes from the serialised data and the manager from
 * Construct, which must have run before a prop with a sound is tapped.
 */
#pragma once
#include "Audio/ISfxManager.h"
#include "Interaction/IInteractionBehaviour.h"
#include "Records/Members.h"
#include "Scene/Component.h"

// Answers a tap with a sound, if it has one.
class PlaySoundBehaviour final : public Component, public IInteractionBehaviour {
public:
    void Construct(ISfxManager& sfxManager) { _sfxManager = &sfxManager; }

    void OnInteract() override {
        if (_sfx) _sfxManager->Play(_sfx);
    }

private:
    Asset<SfxAsset> _sfx;
    ISfxManager* _sfxManager = nullptr;

public:
    using Serialised = Members<PlaySoundBehaviour, &PlaySoundBehaviour::_sfx>;
};
