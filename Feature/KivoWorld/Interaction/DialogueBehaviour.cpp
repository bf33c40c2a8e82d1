/*
 * Passes a character's taps on to the dialogue queue. TryTalk leaves its nodes in _nextNodeNames
 * and asks for an interaction, and OnInteract picks them up; an ordinary tap finds none there.
 * Construct must come first, since the pointers are null until then.
 */
#include "Interaction/DialogueBehaviour.h"

#include "Common/Errors.h"
#include "Interaction/InteractableObject.h"
#include "Npc/INpc.h"
#include "Scene/SceneObject.h"

void DialogueBehaviour::Construct(INpcDialogueRequestQueue& dialogueRequests,
                                  IPublisher<DialogueCancelRequestedSignal>& dialogueCancelRequested,
                                  IPublisher<ExternalInteractionRequestedSignal>& interactionRequested) {
    _dialogueRequests = &dialogueRequests;
    _dialogueCancelRequested = &dialogueCancelRequested;
    _interactionRequested = &interactionRequested;
}

bool DialogueBehaviour::TryTalk(std::vector<std::string> nodeNames) {
    _nextNodeNames = std::move(nodeNames);
    _interactionRequested->Publish({Object().Find<InteractableObject>()});
    // The request is answered inside the publish, where OnInteract takes the names.
    return !std::exchange(_nextNodeNames, std::nullopt);
}

NpcKey DialogueBehaviour::GetNpcKey() const {
    const auto* npc = Object().Find<INpc>();
    if (!npc) throw InvalidOperation("A DialogueBehaviour needs a character on its object");
    return npc->GetNpcKey();
}

void DialogueBehaviour::OnInteract() {
    _dialogueRequests->Request({.NpcKey = GetNpcKey(), .DialogueNodeNames = std::exchange(_nextNodeNames, std::nullopt)});
}

bool DialogueBehaviour::OnDeinteract() {
    // A request still waiting is dropped first, then a conversation already under way is called
    // off.
    _dialogueRequests->ClearPending();
    _dialogueCancelRequested->Publish({GetNpcKey()});
    return true;
}
