#pragma once
#include "Audio/AudioAssets.h"
#include "Inventory/OwnedItemVariant.h"
#include "Messaging/MessageChannel.h"
#include "Npc/Body/CharacterPhases.h"
#include "Npc/INpc.h"
#include "Npc/NpcSignals.h"
#include "Pooling/IPoolable.h"
#include "Records/Members.h"
#include "Scene/Component.h"
#include "Tasks/Task.h"

class CameraFocusBehaviour;
class CharacterAnimationDriver;
class DialogueBehaviour;
class CharacterHands;
class HeldItemDisplay;
class InteractableObject;
class ISfxManager;
class NpcNavigationController;
class UnlockGlowTarget;

// The root of a character's body, through which the rest of the world reaches its parts. It talks, emotes and celebrates when
// the signals say so, and plays the character's side of handing an item over. A part that the body lacks is null.
class NpcController final : public Component, public INpc, public IPoolable {
public:
    void Construct(ISubscriber<NpcTalkingChangedSignal>& talkingChanged, ISubscriber<NpcEmoteSignal>& emotes,
                   ISubscriber<NpcCelebrationChangedSignal>& celebrationChanged, ISfxManager& sfxManager);
    // For each use of the body, once it stands under its spot.
    void Initialize(NpcKey npcKey);

    NpcKey GetNpcKey() const override { return _npcKey; }
    NpcNavigationController* Navigation() const;
    DialogueBehaviour* Dialogue() const;
    UnlockGlowTarget* GetUnlockGlowTarget() const;
    InteractableObject* GetInteractableObject() const;
    Vector3 GetQuestIndicatorPosition() const;

    void SetAnimationSpeed(float normalizedSpeed);
    void PlayUnlockPhase(CharacterUnlockPhase phase);
    void EndUnlock();
    // Until the close-up has all but arrived.
    Task<> WaitForCameraFocusAsync(CancelToken token);

    // Takes an item from the learner, holds it for a moment and then puts it away.
    void ReceiveItem(const std::string& itemKey, const OwnedItemVariant::DescriptorMap& descriptors);
    // Holds an item out. It shrinks away when the learner takes it.
    void GiveItem(const std::string& itemKey, const OwnedItemVariant::DescriptorMap& descriptors);
    Task<> ScaleOutHeldItemAsync(CancelToken token);
    // What is in the hand is put away, and an arm that is held out sinks.
    void FinishHandover();

    void OnGetFromPool() override {}
    void OnReturnToPool() override;

protected:
    void OnCreated() override;

private:
    void SetCelebrating(bool isCelebrating);
    void SetItemVisible(bool isVisible);

    Ref<SceneObject> _questIndicatorAnchorTransform;
    Ref<InteractableObject> _interactableObject;
    Asset<SfxAsset> _itemHandoffSfx;

    ISubscriber<NpcTalkingChangedSignal>* _talkingChanged = nullptr;
    ISubscriber<NpcEmoteSignal>* _emotes = nullptr;
    ISubscriber<NpcCelebrationChangedSignal>* _celebrationChanged = nullptr;
    ISfxManager* _sfxManager = nullptr;

    Ref<CharacterAnimationDriver> _animationDriver;
    Ref<UnlockGlowTarget> _unlockGlowTarget;
    Ref<NpcNavigationController> _navigation;
    Ref<CameraFocusBehaviour> _cameraFocusBehaviour;
    Ref<DialogueBehaviour> _dialogueBehaviour;
    Ref<HeldItemDisplay> _heldItemDisplay;
    std::shared_ptr<CharacterHands> _hands;

    NpcKey _npcKey = NpcKey::None;
    Lifetime _use{*this};

public:
    using Serialised = Members<NpcController, &NpcController::_questIndicatorAnchorTransform, &NpcController::_interactableObject,
                               &NpcController::_itemHandoffSfx>;
};
