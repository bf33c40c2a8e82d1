#pragma once
#include "Camera/CameraState.h"
#include "Dialogue/ConversationSignals.h"
#include "Injection/EntryPoints.h"
#include "Input/InputEvents.h"
#include "Interaction/InteractionSignals.h"
#include "Messaging/MessageChannel.h"

class ICameraController;
class IKivoWorldTrackingCoordinator;
class Physics;
class Scope;

// Turns each tap into one interaction, and hands presses to what can be held. There is one for each scene of the world.
// While a persistent object has the focus, a tap only ends that focus, and presses and requests are ignored.
class InteractionManager final : public Living, public IStartable {
public:
    InteractionManager(ISubscriber<InputTapEvent>& taps, ISubscriber<DialogueStartedSignal>& dialogueStarted,
                       ISubscriber<DialogueCompletedSignal>& dialogueCompleted,
                       ISubscriber<DialogueCanceledSignal>& dialogueCanceled,
                       ISubscriber<ExternalInteractionRequestedSignal>& interactionRequests,
                       ISubscriber<InputPressEvent>& presses, ICameraController& cameraController, Scope& scope,
                       IKivoWorldTrackingCoordinator& trackingCoordinator, Physics& physics);

    void Start() override;

private:
    void HandleTap(const InputTapEvent& tap);
    void HandlePress(const InputPressEvent& press);
    void HandleRequest(const ExternalInteractionRequestedSignal& request);
    void HandleDialogueEnded(NpcKey npcKey);
    InteractableObject* FindTapped(Vector2 screenPosition);
    bool InteractAt(Vector2 screenPosition);
    InteractableObject* RaycastInteractable(Vector2 screenPosition) const;
    void InteractWithInteractable(InteractableObject& object);
    bool CancelFocusedInteraction();

    ISubscriber<InputTapEvent>& _taps;
    ISubscriber<DialogueStartedSignal>& _dialogueStarted;
    ISubscriber<DialogueCompletedSignal>& _dialogueCompleted;
    ISubscriber<DialogueCanceledSignal>& _dialogueCanceled;
    ISubscriber<ExternalInteractionRequestedSignal>& _interactionRequests;
    ISubscriber<InputPressEvent>& _presses;
    ICameraController& _cameraController;
    Scope& _scope;
    IKivoWorldTrackingCoordinator& _trackingCoordinator;
    Physics& _physics;

    // What the finger came down on. The view or the object may have moved on by the time that it lifts.
    struct Touched {
        Vector2 ScreenPosition;
        Ref<InteractableObject> Object;
    };
    std::optional<Touched> _touched;
    Ref<InteractableObject> _focusedObject, _pressedObject;
    bool _isInDialogue = false;
};
