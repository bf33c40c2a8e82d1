/*
 * Decides when the carried item is on the HUD. A changed list becomes a label and a picture, and a
 * change of picture, conversation or HUD visibility ends in Refresh, which weighs all three.
 * Construct has to run before OnStarted, which subscribes through the stored services.
 */
#include "UI/Inventory/InventoryHudUiController.h"

#include "Dialogue/HintManager.h"
#include "Dialogue/IDialogueLineLookup.h"
#include "Dialogue/IPostDialogueGate.h"
#include "Inventory/InventoryConstants.h"
#include "UI/Dialogue/HintTextLayout.h"

#include <fmt/format.h>

void InventoryHudUiController::Construct(
    IInventorySpriteRegistry& spriteRegistry, const IPostDialogueGate& dialogueGate, const IHintManager& hintManager,
    IDialogueLineLookup& lineLookup, ISubscriber<PostDialogueInventoryListChangedSignal>& listChanged,
    ISubscriber<DialogueStartedSignal>& dialogueStarted, ISubscriber<DialogueCanceledSignal>& dialogueCanceled,
    ISubscriber<DialogueCompletedSignal>& dialogueCompleted, ISubscriber<InputTapEvent>& taps, ISubscriber<InputDragEvent>& drags,
    const IUiVisibilityCoordinator& visibility, ISubscriber<UiVisibilityChangedSignal>& visibilityChanges) {
    _spriteRegistry = &spriteRegistry;
    _dialogueGate = &dialogueGate;
    _hintManager = &hintManager;
    _lineLookup = &lineLookup;
    _listChanged = &listChanged;
    _dialogueStarted = &dialogueStarted;
    _dialogueCanceled = &dialogueCanceled;
    _dialogueCompleted = &dialogueCompleted;
    _taps = &taps;
    _drags = &drags;
    _visibility = &visibility;
    _visibilityChanges = &visibilityChanges;
}

void InventoryHudUiController::OnStarted() {
    // A conversation may have begun before the subscriptions below exist; from here on the signals
    // keep the flag current.
    _isInDialogue = _dialogueGate->IsDialogueGateActive();
    _listChanged->Subscribe(*this, [this](const PostDialogueInventoryListChangedSignal& signal) {
        // Ends the display of the previous list, whose picture may still be loading.
        _display.Restart();
        DisplayInventoryAsync(signal.OwnedVariants, _display).Forget();
    });
    _dialogueStarted->Subscribe(*this, [this](const auto&) { SetInDialogue(true); });
    _dialogueCanceled->Subscribe(*this, [this](const auto&) { SetInDialogue(false); });
    _dialogueCompleted->Subscribe(*this, [this](const auto&) { SetInDialogue(false); });
    _visibilityChanges->Subscribe(*this, [this](const auto& change) {
        if (change.Element == UiElement::Hud) Refresh();
    });
    _taps->Subscribe(*this, [this](const auto&) { _view->HideItemLabel(); });
    _drags->Subscribe(*this, [this](const auto&) { _view->HideItemLabel(); });
    _view->OnItemClicked.Subscribe(*this, [this] { _view->ToggleItemLabel(); });
}

Task<> InventoryHudUiController::DisplayInventoryAsync(std::vector<OwnedItemVariant> items, CancelToken token) {
    // Without items the handle becomes null, which makes Refresh hide the view. The label's text
    // is left as it was.
    if (items.empty()) co_return SetItem(nullptr);
    // Only the first item is shown, however long the list is.
    const auto& item = items.front();
    // For a BaseKey of "apple" the id is "line:", the prefix and then "apple".
    SetItemLabel(fmt::format("line:{}{}", InventoryConstants::ItemNameLineIdPrefix, item.BaseKey));
    auto sprite = co_await _spriteRegistry->ResolveSpriteAsync(item.BaseKey, item.Descriptors, token);
    // A newer list may have arrived during the wait, and its item must not be overwritten by this
    // one.
    if (!token.IsCancelled()) SetItem(std::move(sprite));
}

void InventoryHudUiController::SetItemLabel(const std::string& nameLineId) {
    HintPayload hints;
    // The result isn't checked: the label is built either way, with what the payload then holds.
    _hintManager->TryGetHintsForLine(nameLineId, hints);
    _view->SetItemLabel(HintTextLayout::Build(_lineLookup->GetLocalizedLine(nameLineId).Text, &hints));
}

void InventoryHudUiController::SetItem(InventorySpriteHandle sprite) {
    // Kept here as well as in the view, because Refresh needs to know whether there is a picture.
    _handle = std::move(sprite);
    _view->SetItem(_handle);
    Refresh();
}

void InventoryHudUiController::SetInDialogue(bool isInDialogue) {
    _isInDialogue = isInDialogue;
    Refresh();
}

void InventoryHudUiController::Refresh() {
    if (!_view) return;  // a conversation also ends when its place is unloaded
    if (_handle && !_isInDialogue && _visibility->IsVisible(UiElement::Hud))
        _view->ShowInventory();
    else
        _view->HideInventory();
}
