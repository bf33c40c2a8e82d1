/*
 * Joins the signals of inventory, conversations, input and HUD visibility to one InventoryHudView.
 * Construct hands over the services, OnStarted subscribes, and after that the signals drive
 * everything. The picture, the conversation flag and the visibility service together decide
 * whether the view is shown.
 */
#pragma once
#include "Dialogue/ConversationSignals.h"
#include "Dialogue/PostDialogueSignals.h"
#include "Input/InputEvents.h"
#include "Messaging/MessageChannel.h"
#include "Tasks/Lifetime.h"
#include "UI/Guidance/IUiVisibilityCoordinator.h"
#include "UI/Inventory/InventoryHudView.h"

class IDialogueLineLookup;
class IHintManager;
class IPostDialogueGate;

// Shows what the learner carries, as a part of the HUD, except during a conversation. An item without a picture isn't shown.
class InventoryHudUiController final : public Component {
public:
    // Stores only addresses, so the services have to outlive this component.
    void Construct(IInventorySpriteRegistry& spriteRegistry, const IPostDialogueGate& dialogueGate,
                   const IHintManager& hintManager, IDialogueLineLookup& lineLookup,
                   ISubscriber<PostDialogueInventoryListChangedSignal>& listChanged,
                   ISubscriber<DialogueStartedSignal>& dialogueStarted, ISubscriber<DialogueCanceledSignal>& dialogueCanceled,
                   ISubscriber<DialogueCompletedSignal>& dialogueCompleted, ISubscriber<InputTapEvent>& taps,
                   ISubscriber<InputDragEvent>& drags, const IUiVisibilityCoordinator& visibility,
                   ISubscriber<UiVisibilityChangedSignal>& visibilityChanges);

protected:
    void OnStarted() override;

private:
    // Takes the list by value, because the coroutine may go on after the signal that brought it is
    // gone.
    Task<> DisplayInventoryAsync(std::vector<OwnedItemVariant> items, CancelToken token);
    void SetItemLabel(const std::string& nameLineId);
    // Null is a valid argument and hides the view.
    void SetItem(InventorySpriteHandle sprite);
    void SetInDialogue(bool isInDialogue);
    // Works from the present state alone, so the order in which the signals arrive doesn't matter.
    void Refresh();

    // Comes from the serialised data, not from Construct.
    Ref<InventoryHudView> _view;

    IInventorySpriteRegistry* _spriteRegistry = nullptr;
    const IPostDialogueGate* _dialogueGate = nullptr;
    const IHintManager* _hintManager = nullptr;
    IDialogueLineLookup* _lineLookup = nullptr;
    ISubscriber<PostDialogueInventoryListChangedSignal>* _listChanged = nullptr;
    ISubscriber<DialogueStartedSignal>* _dialogueStarted = nullptr;
    ISubscriber<DialogueCanceledSignal>* _dialogueCanceled = nullptr;
    ISubscriber<DialogueCompletedSignal>* _dialogueCompleted = nullptr;
    ISubscriber<InputTapEvent>* _taps = nullptr;
    ISubscriber<InputDragEvent>* _drags = nullptr;
    const IUiVisibilityCoordinator* _visibility = nullptr;
    ISubscriber<UiVisibilityChangedSignal>* _visibilityChanges = nullptr;
    // Held during a conversation too, so that the item can come back afterwards without being
    // loaded again.
    InventorySpriteHandle _handle;
    bool _isInDialogue = false;
    // Covers one run of DisplayInventoryAsync and is restarted for each new list.
    Lifetime _display{*this};

public:
    using Serialised = Members<InventoryHudUiController, &InventoryHudUiController::_view>;
};
