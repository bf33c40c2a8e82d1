#pragma once
#include "Interaction/IInteractionBehaviour.h"
#include "Npc/NpcController.h"
#include "Scene/SceneObject.h"

// Asks for the character to stand still and face the learner for as long as it is in focus.
class NpcTurnToFaceBehaviour final : public Component, public IInteractionBehaviour {
public:
    void Construct(IPublisher<NpcPostedSignal>& postedPublisher) { _postedPublisher = &postedPublisher; }

    void OnInteract() override { _postedPublisher->Publish({_npcController->GetNpcKey(), true}); }
    bool OnDeinteract() override {
        _postedPublisher->Publish({_npcController->GetNpcKey(), false});
        return true;
    }

protected:
    void OnCreated() override { _npcController = Object().Find<NpcController>(); }

private:
    IPublisher<NpcPostedSignal>* _postedPublisher = nullptr;
    Ref<NpcController> _npcController;
};
