/*
 * On each interaction, sets the squash strength by the current scene and publishes the boop emote
 * under the character's key, leaving the animation to whoever hears the signal.
 */
#pragma once
#include "Npc/NpcController.h"
#include "Props/BoopBehaviour.h"
#include "Scenes/ISceneCompositionManager.h"

// A tapped character plays its boop emote. Indoors, where it is seen from nearer, it squashes less.
class NpcBoopBehaviour final : public Component, public IInteractionBehaviour {
public:
    // Must run before the first interaction; both objects are kept by address and have to outlive
    // this one.
    void Construct(IPublisher<NpcEmoteSignal>& emotePublisher, ISceneCompositionManager& sceneManager) {
        _emotePublisher = &emotePublisher;
        _sceneManager = &sceneManager;
    }

    void OnInteract() override {
        // Every scene but the overworld counts as an interior.
        _squash->SetStrength(_sceneManager->CurrentSceneId() == SceneId::Overworld ? _overworldSquash : _interiorSquash);
        _emotePublisher->Publish({_npcController->GetNpcKey(), CharacterEmote::Boop});
    }

private:
    Ref<NpcController> _npcController;
    Ref<BoopBehaviour> _squash;
    float _overworldSquash = 1, _interiorSquash = 0.5f;

    IPublisher<NpcEmoteSignal>* _emotePublisher = nullptr;
    ISceneCompositionManager* _sceneManager = nullptr;

public:
    using Serialised = Members<NpcBoopBehaviour, &NpcBoopBehaviour::_npcController, &NpcBoopBehaviour::_squash,
                               &NpcBoopBehaviour::_overworldSquash, &NpcBoopBehaviour::_interiorSquash>;
};
