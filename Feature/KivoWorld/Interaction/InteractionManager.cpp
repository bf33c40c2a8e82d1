/*
 * Routes input, dialogue signals and outside requests to interactable objects, which it finds by a
 * raycast from the render camera. A press notes what lies under the finger, and a tap at the same
 * point uses that note instead of a new raycast. Taps and requests meet in
 * InteractWithInteractable, which gives persistent objects the focus; a later tap or the end of a
 * dialogue takes it away. Nothing is handled until Start has subscribed.
 */
#include "Interaction/InteractionManager.h"

#include "Camera/ICameraController.h"
#include "Display/Camera.h"
#include "Foundation/KivoWorldLog.h"
#include "Interaction/InteractableObject.h"
#include "Npc/INpc.h"
#include "Props/BoopVocabularyBehaviour.h"
#include "Records/EnumNames.h"
#include "Scene/SceneObject.h"
#include "Tracking/IKivoWorldTrackingCoordinator.h"

#include <fmt/format.h>

InteractionManager::InteractionManager(ISubscriber<InputTapEvent>& taps, ISubscriber<DialogueStartedSignal>& dialogueStarted,
                                       ISubscriber<DialogueCompletedSignal>& dialogueCompleted,
                                       ISubscriber<DialogueCanceledSignal>& dialogueCanceled,
                                       ISubscriber<ExternalInteractionRequestedSignal>& interactionRequests,
                                       ISubscriber<InputPressEvent>& presses, ICameraController& cameraController, Scope& scope,
                                       IKivoWorldTrackingCoordinator& trackingCoordinator, Physics& physics)
    : _taps(taps),
      _dialogueStarted(dialogueStarted),
      _dialogueCompleted(dialogueCompleted),
      _dialogueCanceled(dialogueCanceled),
      _interactionRequests(interactionRequests),
      _presses(presses),
      _cameraController(cameraController),
      _scope(scope),
      _trackingCoordinator(trackingCoordinator),
      _physics(physics) {}

void InteractionManager::Start() {
    _taps.Subscribe(*this, [this](const auto& tap) { HandleTap(tap); });
    _dialogueStarted.Subscribe(*this, [this](const auto&) { _isInDialogue = true; });
    _dialogueCompleted.Subscribe(*this, [this](const auto& signal) { HandleDialogueEnded(signal.NpcKey); });
    _dialogueCanceled.Subscribe(*this, [this](const auto& signal) { HandleDialogueEnded(signal.NpcKey); });
    _interactionRequests.Subscribe(*this, [this](const auto& request) { HandleRequest(request); });
    _presses.Subscribe(*this, [this](const auto& press) { HandlePress(press); });
}

void InteractionManager::HandleTap(const InputTapEvent& tap) {
    // With a focus held, moving on to another object takes two taps: one to let go and one to
    // interact. The camera state sent below is read after the interaction, unlike the one in
    // InteractAt.
    const bool didSomething = _focusedObject ? CancelFocusedInteraction() : InteractAt(tap.ScreenPosition);
    _trackingCoordinator.TrackWorldTap(_cameraController.CurrentState(), didSomething);
}

void InteractionManager::HandleDialogueEnded(NpcKey npcKey) {
    _isInDialogue = false;
    // A character who was asked for during another conversation speaks next.
    const auto* focusedNpc = _focusedObject ? _focusedObject->Object().Find<INpc>() : nullptr;
    // If the dialogue with one character ends while another has the focus, the keys differ and the
    // focus stays. An object without an INpc loses it whichever dialogue ended.
    if (!focusedNpc || focusedNpc->GetNpcKey() == npcKey) CancelFocusedInteraction();
}

bool InteractionManager::InteractAt(Vector2 screenPosition) {
    if (_isInDialogue) return false;  // the finger went down before the screen opened, and must not open a second one
    InteractableObject* picked = FindTapped(screenPosition);
    if (!picked) return false;

    // Taken before the interaction, which may change the camera state, so that tracking tells what
    // the learner saw when they tapped.
    const CameraState stateBefore = _cameraController.CurrentState();
    InteractWithInteractable(*picked);
    if (const auto* npc = picked->Object().Find<INpc>())
        _trackingCoordinator.TrackCharacterTap(npc->GetNpcKey(), stateBefore);
    else if (const auto* vocabulary = picked->Object().Find<BoopVocabularyBehaviour>())
        _trackingCoordinator.TrackPropBoop(vocabulary->PropKey(), stateBefore);
    return true;
}

InteractableObject* InteractionManager::FindTapped(Vector2 screenPosition) {
    // The note is taken out at once, so it serves one tap. A matching note whose object is gone,
    // or that never had one, gives null without a second raycast.
    const auto touched = std::exchange(_touched, {});
    if (touched && touched->ScreenPosition == screenPosition) return touched->Object.Lock().get();
    return RaycastInteractable(screenPosition);
}

void InteractionManager::HandlePress(const InputPressEvent& press) {
    if (press.Phase != PressPhase::Down) {
        // The release goes to the object that got PressDown, wherever the finger is now, and the
        // exchange lets it arrive only once.
        const auto pressed = std::exchange(_pressedObject, {}).Lock();
        if (!pressed) return;
        return press.Phase == PressPhase::Up ? pressed->PressUp() : pressed->PressCancel();
    }
    _touched.reset();
    if (_focusedObject) return;
    InteractableObject* picked = RaycastInteractable(press.ScreenPosition);
    // Noted even when nothing was hit, so a tap on empty ground stays a miss if an object moves
    // there before the finger lifts.
    _touched = Touched{press.ScreenPosition, picked};
    if (!picked || !picked->HasPressInteraction()) return;
    picked->Initialize(_scope);
    picked->PressDown();
    _pressedObject = picked;
}

void InteractionManager::HandleRequest(const ExternalInteractionRequestedSignal& request) {
    // _isInDialogue is not asked here, so a request during a conversation can already give the
    // next character the focus.
    if (_focusedObject) return;
    if (const auto object = request.InteractableObject.Lock()) InteractWithInteractable(*object);
}

InteractableObject* InteractionManager::RaycastInteractable(Vector2 screenPosition) const {
    const Camera* camera = _cameraController.RenderCamera();
    return camera ? InteractableObject::Pick(_physics, camera->ScreenToRay(screenPosition)) : nullptr;
}

void InteractionManager::InteractWithInteractable(InteractableObject& object) {
    KivoWorldLog.Debug(
        fmt::format("Interact: '{}' (camera state {})", object.Object().Name, EnumName(_cameraController.CurrentState())));
    object.Initialize(_scope);
    object.Interact();
    if (object.IsPersistent()) _focusedObject = object;
}

bool InteractionManager::CancelFocusedInteraction() {
    // Emptied before Deinteract, so that a dialogue-ended signal raised from within it finds no
    // focus and cannot cancel twice.
    const auto focused = std::exchange(_focusedObject, {}).Lock();
    if (!focused) return false;
    KivoWorldLog.Debug("Cancel focused interaction: '" + focused->Object().Name + "'");
    return focused->Deinteract();
}
