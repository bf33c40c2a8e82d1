/*
 * Puts up a toast for an error signal, with the speaker's portrait and two lines looked up by id,
 * and takes it down after a delay. Each signal restarts the shared lifetime first, so the wait of
 * an older toast is tied to a token that has ended.
 */
#include "UI/Error/ErrorToastUiController.h"

#include "Loop/Waits.h"
#include "Npc/NpcRegistry.h"
#include "UI/Error/ErrorToastView.h"

void ErrorToastUiController::Construct(const NpcRegistry& npcs, IDialogueLineLookup& lines,
                                       ISubscriber<ShowErrorSignal>& showError) {
    _npcs = &npcs;
    _lines = &lines;
    showError.Subscribe(*this, [this](const ShowErrorSignal& signal) {
        _display.Restart();
        DisplayAsync(signal.NpcKey, _display).Forget();
    });
}

Task<> ErrorToastUiController::DisplayAsync(NpcKey npcKey, CancelToken token) {
    // An error that belongs to no character borrows Bramwell's portrait.
    const auto avatar = _npcs->GetNpcEntry(npcKey == NpcKey::None ? NpcKey::Bramwell : npcKey).Avatar;
    _view->Show(avatar.Share(), _lines->GetLocalizedLine(ErrorToastTags::ErrorLabelTag),
                _lines->GetLocalizedLine(ErrorToastTags::ErrorToastTag));
    co_await Delay(_displaySeconds, token);
    _view->Hide();
}
