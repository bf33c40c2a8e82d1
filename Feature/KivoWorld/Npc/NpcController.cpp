/*
 * Ties a character's animation, navigation, camera focus, dialogue and held item together behind
 * one component. Construct keeps the channels and the sound manager, OnCreated looks up the parts,
 * and Initialize starts the subscriptions of one use, which OnReturnToPool ends. Signals for
 * talking and emotes are filtered by the character's key, while the one for celebration isn't.
 */
#include "Npc/NpcController.h"

#include "Audio/ISfxManager.h"
#include "Camera/CameraFocusBehaviour.h"
#include "Foundation/KivoWorldLog.h"
#include "Interaction/DialogueBehaviour.h"
#include "Interaction/InteractableObject.h"
#include "Loop/Waits.h"
#include "Npc/Body/CharacterAnimationDriver.h"
#include "Npc/Body/CharacterHands.h"
#include "Npc/Body/HeldItemDisplay.h"
#include "Npc/Wandering/NpcNavigationController.h"
#include "Scene/SceneObject.h"
#include "Unlocks/UnlockGlowTarget.h"

// Has to come before Initialize and before an item is shown, since both use these pointers
// unchecked. Only the addresses are kept, so the channels and the manager must outlive the
// component.
void NpcController::Construct(ISubscriber<NpcTalkingChangedSignal>& talkingChanged, ISubscriber<NpcEmoteSignal>& emotes,
                              ISubscriber<NpcCelebrationChangedSignal>& celebrationChanged, ISfxManager& sfxManager) {
    _talkingChanged = &talkingChanged;
    _emotes = &emotes;
    _celebrationChanged = &celebrationChanged;
    _sfxManager = &sfxManager;
}

void NpcController::OnCreated() {
    _animationDriver = Object().FindBelow<CharacterAnimationDriver>();
    _unlockGlowTarget = Object().FindBelow<UnlockGlowTarget>();
    _navigation = Object().Find<NpcNavigationController>();
    _cameraFocusBehaviour = Object().Find<CameraFocusBehaviour>();
    _dialogueBehaviour = Object().Find<DialogueBehaviour>();
    _heldItemDisplay = Object().Find<HeldItemDisplay>();

    // Without a driver no hands are made either, so ReceiveItem, GiveItem and FinishHandover do
    // nothing for such a body.
    if (!_animationDriver) return KivoWorldLog.Error("Missing CharacterAnimationDriver on " + Object().Name);
    _hands = MakeShared<CharacterHands>(*this, _animationDriver, _heldItemDisplay, [this](float seconds) {
        if (_cameraFocusBehaviour) _cameraFocusBehaviour->RequestDeinteractHold(seconds);
    });
    _animationDriver->HeldItemVisibilityChanged.Subscribe(*this, [this](bool isVisible) { SetItemVisible(isVisible); });
}

void NpcController::Initialize(NpcKey npcKey) {
    _npcKey = npcKey;
    // The subscriptions belong to _use and not to the component, because a pooled body comes
    // through here once for each use. Those of an earlier use must be gone, or one signal would be
    // handled twice.
    _use.Restart();
    _talkingChanged->Subscribe(_use, [this](const NpcTalkingChangedSignal& signal) {
        if (signal.NpcKey == _npcKey && _animationDriver) _animationDriver->SetTalking(signal.IsTalking);
    });
    _emotes->Subscribe(_use, [this](const NpcEmoteSignal& signal) {
        if (signal.NpcKey == _npcKey && _animationDriver) _animationDriver->PlayEmote(signal.Emote);
    });
    _celebrationChanged->Subscribe(_use,
                                   [this](const NpcCelebrationChangedSignal& signal) { SetCelebrating(signal.IsCelebrating); });
    // Reads the parent, so the body must have been put under its spot before this call.
    if (_cameraFocusBehaviour) _cameraFocusBehaviour->SetPoseAnchor(Object().Parent());
}

void NpcController::OnReturnToPool() {
    // Once the use has ended, signals no longer reach the body while it waits in the pool. The
    // resets keep the next use from starting with this one's animation or walk.
    _use.End();
    if (_animationDriver) _animationDriver->ResetState();
    if (_navigation) _navigation->ResetState();
}

// These getters lock the reference just for the call. The pointer is null if the part is missing
// or gone, and it keeps nothing alive, so don't store it.
NpcNavigationController* NpcController::Navigation() const { return _navigation.Lock().get(); }
DialogueBehaviour* NpcController::Dialogue() const { return _dialogueBehaviour.Lock().get(); }
UnlockGlowTarget* NpcController::GetUnlockGlowTarget() const { return _unlockGlowTarget.Lock().get(); }
InteractableObject* NpcController::GetInteractableObject() const { return _interactableObject.Lock().get(); }
// The anchor comes from the serialised data and must be set there, as it is used without a check.
Vector3 NpcController::GetQuestIndicatorPosition() const { return _questIndicatorAnchorTransform->GetTransform().Position(); }

void NpcController::SetAnimationSpeed(float normalizedSpeed) {
    if (_animationDriver) _animationDriver->SetSpeed(normalizedSpeed);
}

void NpcController::PlayUnlockPhase(CharacterUnlockPhase phase) {
    if (_animationDriver) _animationDriver->PlayUnlockPhase(phase);
}

void NpcController::EndUnlock() {
    if (_animationDriver) _animationDriver->EndUnlock();
}

void NpcController::SetCelebrating(bool isCelebrating) {
    if (_navigation) _navigation->SetCelebrating(isCelebrating);
    if (_animationDriver) _animationDriver->SetCelebrating(isCelebrating);
}

// Ends at once without a camera focus. The reference is tested again in each frame, so the wait
// also ends if the component goes away meanwhile.
Task<> NpcController::WaitForCameraFocusAsync(CancelToken token) {
    while (_cameraFocusBehaviour && !_cameraFocusBehaviour->IsSettled()) co_await NextFrame(token);
}

void NpcController::ReceiveItem(const std::string& itemKey, const OwnedItemVariant::DescriptorMap& descriptors) {
    if (_hands) _hands->Receive(itemKey, descriptors);
}

void NpcController::GiveItem(const std::string& itemKey, const OwnedItemVariant::DescriptorMap& descriptors) {
    if (_hands) _hands->Give(itemKey, descriptors);
}

void NpcController::FinishHandover() {
    if (_hands) _hands->Finish();
}

Task<> NpcController::ScaleOutHeldItemAsync(CancelToken token) {
    if (_heldItemDisplay) co_await _heldItemDisplay->ScaleOutAsync(token);
}

// Follows the driver's HeldItemVisibilityChanged. The sound belongs to the showing, so hiding an
// item is silent.
void NpcController::SetItemVisible(bool isVisible) {
    if (isVisible && _itemHandoffSfx) _sfxManager->Play(_itemHandoffSfx);
    if (_heldItemDisplay) _heldItemDisplay->SetItemVisible(isVisible);
}
