#include "Npc/NpcItemHandoffManager.h"

#include "Foundation/KivoWorldLog.h"
#include "Npc/INpcManager.h"
#include "Npc/NpcController.h"
#include "Records/EnumNames.h"

#include <fmt/format.h>

NpcItemHandoffManager::NpcItemHandoffManager(INpcManager& npcManager, ISubscriber<DialogueStartedSignal>& started,
                                             ISubscriber<DialogueCompletedSignal>& completed,
                                             ISubscriber<DialogueCanceledSignal>& canceled,
                                             ISubscriber<ItemGrantedSignal>& granted, ISubscriber<ItemRevokedSignal>& revoked,
                                             ISubscriber<PutAwayItemDialogueSignal>& putAway)
    : _npcManager(npcManager),
      _started(started),
      _completed(completed),
      _canceled(canceled),
      _granted(granted),
      _revoked(revoked),
      _putAway(putAway) {}

void NpcItemHandoffManager::Start() {
    _started.Subscribe(*this, [this](const DialogueStartedSignal& signal) {
        _activeNpcKey = signal.NpcKey;
        _isHolding = false;
    });
    _completed.Subscribe(*this, [this](const DialogueCompletedSignal&) { EndConversation(); });
    _canceled.Subscribe(*this, [this](const DialogueCanceledSignal&) { EndConversation(); });
    _granted.Subscribe(*this, [this](const ItemGrantedSignal& signal) { Give(signal.Variant); });
    _revoked.Subscribe(*this, [this](const ItemRevokedSignal& signal) { Receive(signal.Variant); });
    _putAway.Subscribe(*this, [this](const PutAwayItemDialogueSignal&) { PutAway(); });
}

Task<> NpcItemHandoffManager::ScaleOutHeldItemAsync(CancelToken token) {
    if (auto* character = ActiveCharacter()) co_await character->ScaleOutHeldItemAsync(token);
}

void NpcItemHandoffManager::ReleaseGiveHold() {
    if (auto* character = ActiveCharacter()) character->ReleaseGiveHold();
}

NpcController* NpcItemHandoffManager::ActiveCharacter() const { return _npcManager.TryGetNpcControllerForKey(_activeNpcKey); }

NpcController* NpcItemHandoffManager::CharacterForHandoff() const {
    auto* character = ActiveCharacter();
    if (character && _isHolding)
        KivoWorldLog.Warning(
            fmt::format("{} received a second item handoff while still holding one. V1 handles one item per conversation, "
                        "so this animation will queue behind the put away.",
                        EnumName(_activeNpcKey)));
    return character;
}

void NpcItemHandoffManager::Receive(const OwnedItemVariant& item) {
    auto* character = CharacterForHandoff();
    if (!character) return;
    character->ReceiveItem(item.BaseKey, item.Descriptors);
    _isHolding = true;
}

void NpcItemHandoffManager::Give(const OwnedItemVariant& item) {
    if (auto* character = CharacterForHandoff()) character->GiveItem(item.BaseKey, item.Descriptors);
}

void NpcItemHandoffManager::PutAway() {
    auto* character = ActiveCharacter();
    if (std::exchange(_isHolding, false) && character) character->PutAwayItem();
}

void NpcItemHandoffManager::EndConversation() {
    PutAway();
    ReleaseGiveHold();
    _activeNpcKey = NpcKey::None;
}
