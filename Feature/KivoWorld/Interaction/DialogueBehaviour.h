#pragma once
#include "Dialogue/ConversationSignals.h"
#include "Interaction/IInteractionBehaviour.h"
#include "Interaction/InteractionSignals.h"
#include "Messaging/MessageChannel.h"
#include "Npc/INpcDialogueRequestQueue.h"
#include "Scene/Component.h"

// On a character's body: a tap asks for its conversation, and the end of the focus calls that off.
class DialogueBehaviour final : public Component, public IInteractionBehaviour {
public:
    void Construct(INpcDialogueRequestQueue& dialogueRequests, IPublisher<DialogueCancelRequestedSignal>& dialogueCancelRequested,
                   IPublisher<ExternalInteractionRequestedSignal>& interactionRequested);

    // Acts as if the learner had tapped, but with these nodes. False when something else has the focus.
    bool TryTalk(std::vector<std::string> nodeNames);

    void OnInteract() override;
    bool OnDeinteract() override;

private:
    NpcKey GetNpcKey() const;

    INpcDialogueRequestQueue* _dialogueRequests = nullptr;
    IPublisher<DialogueCancelRequestedSignal>* _dialogueCancelRequested = nullptr;
    IPublisher<ExternalInteractionRequestedSignal>* _interactionRequested = nullptr;
    std::optional<std::vector<std::string>> _nextNodeNames;
};
