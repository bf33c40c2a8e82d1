/*
 * Walks a DialogueSession from its current content to its end, one line, choice or wait at a time.
 * RunAsync starts the walk and cleans up after it, Play loops, PlayLine shows a line, and
 * ChooseOption obtains an option id in the way the node's tag calls for. The steps depend on each
 * other: a line leaves its text in _prevLine for a speaking exercise that follows, and an item
 * gained by then is presented before the session advances.
 */
#include "UI/Dialogue/Screen/NpcDialogueRunner.h"

#include "Common/Errors.h"
#include "Foundation/KivoWorldLog.h"
#include "Foundation/TaskFailures.h"
#include "Inventory/GiveItemPresenter.h"
#include "Inventory/IGetItemPresenter.h"
#include "Inventory/IInventoryManager.h"
#include "Maths/IListExtensions.h"
#include "Npc/EmoteTags.h"
#include "Shop/IShopUIPresenter.h"
#include "Speaking/ISpeakingExercisePresenter.h"
#include "Speaking/SpeakingTags.h"
#include "Tasks/Guarded.h"
#include "Tasks/Quietly.h"
#include "Tracking/IKivoWorldTrackingCoordinator.h"
#include "UI/Dialogue/Screen/INpcDialogueView.h"

#include <algorithm>

namespace {

constexpr const char* ShopMenuTag = "shop_menu";
constexpr const char* ShopHeader = "shop";

// Gives the speaking exercise a narrow part of the dialogue panel. The reference is tested on each
// call, so without a panel the commands do nothing and no voice counts as playing.
class SpeakingDialogueLineView final : public ISpeakingDialogueLineView {
public:
    explicit SpeakingDialogueLineView(Ref<INpcDialogueView> view) : _view(std::move(view)) {}

    void Hide() override {
        if (_view) _view->Hide();
    }
    bool IsVoicePlaying() const override { return _view && _view->IsVoicePlaying(); }
    void DisableReplay() override {
        if (_view) _view->DisableReplay();
    }
    void EnableReplay() override {
        if (_view) _view->EnableReplay();
    }

private:
    Ref<INpcDialogueView> _view;
};

// With options 4 (unavailable), 7 and 9 (both available) this gives 7. An empty list, or one with
// nothing available, gives none, which Play turns into a failure.
std::optional<int> FirstAvailable(const std::vector<DialogueOption>& options) {
    const auto found = std::ranges::find_if(options, &DialogueOption::IsAvailable);
    return found == options.end() ? std::nullopt : std::optional(found->Id);
}

}  // namespace

Task<bool> NpcDialogueRunner::RunAsync(DialogueSession session, NpcDialogueViews views, CancelToken token) {
    // Shared, because Play works on the session while this method still needs it afterwards to
    // cancel it.
    const auto running = std::make_shared<DialogueSession>(std::move(session));
    const auto playing = Play(running, views, token);
    // The task is awaited twice: here just until it is over, so that the clean-up below also
    // follows a cancelled or failed walk, and at the end for its outcome.
    co_await Settled(playing);

    _tracking.SetDialogue(std::nullopt, std::nullopt);
    Guarded([this] { _speaking.CloseUnusedConversation(); }, "Closing the speaking conversation");
    if (views.Dialogue) views.Dialogue->Hide();
    running->Cancel();
    // Otherwise the next speaker would hand over what this one has given.
    if (_inventory.HasRecentlyAcquiredVariant()) _inventory.ConsumeRecentlyAcquiredVariant();
    co_return co_await Quietly(playing);
}

// A line without an emote is normal and passes silently. An emote whose speaker can't be matched
// to an NPC is logged and dropped, as the signal has to name one.
void NpcDialogueRunner::PublishEmote(const DialogueLine& line) {
    const auto emote = EmoteTags::TryResolveEmote(line.Metadata);
    if (!emote) return;
    const NpcKey speaker = NpcHelper::GetNpcKeyFromString(line.Speaker.value_or(""));
    if (speaker == NpcKey::None)
        return KivoWorldLog.Error("Emote tag on a line with no recognized speaker (" + line.LineId + ")");
    _emotes.Publish({speaker, *emote});
}

Task<> NpcDialogueRunner::Play(std::shared_ptr<DialogueSession> session, NpcDialogueViews views, CancelToken token) {
    // The loop has no step of its own, because the next content comes from Choose after options
    // and from Advance after a line or a wait. Doing both would skip the content that the choice
    // led to.
    for (DialogueContent content = session->Current(); !content.IsEnd();) {
        // A line that stays above its options is not waited for, so a pass can end without
        // noticing a cancellation.
        token.ThrowIfCancelled();
        _tracking.SetDialogue(content.Node.NodeName, content.Node.NpcKey);
        if (content.IsOptions()) {
            const auto chosen = co_await ChooseOption(content, views, token);
            if (!chosen) throw InvalidOperation("Unexpected dialogue content state at end of run: " + content.ToString());
            content = session->Choose(*chosen);
            continue;
        }
        if (content.IsLine()) {
            co_await PlayLine(content, views, token);
        } else {
            views.Dialogue->ShowExitOnly();
            co_await content.WaitTask->Until(token);
        }
        content = session->Advance();
    }
}

Task<> NpcDialogueRunner::PlayLine(DialogueContent content, NpcDialogueViews views, CancelToken token) {
    // Refers into the by-value parameter, which lives as long as the coroutine does.
    const DialogueLine& line = content.Line;
    const NodeMetadata& node = content.Node;
    // The conversation service gets ready while the learner reads.
    if (content.IsFollowedByOptions && node.HasTag(SpeakingTags::SpeakingExercise))
        _speaking.EnsureConversationInitialized(node, token);
    PublishEmote(line);
    _prevLine = line.Text;

    // An untagged or speaking node keeps the line in view while the learner answers, so it needs
    // no tap to continue. Before an item is handed over, a shop opens or a new item is presented,
    // the panel loses its buttons or is hidden, so the line waits to be read first.
    const bool staysAboveOptions = content.IsFollowedByOptions && !node.HasTag(GiveItemTags::GiveItem) &&
                                   !node.HasTag(ShopMenuTag) && !_inventory.HasRecentlyAcquiredVariant();
    if (staysAboveOptions)
        views.Dialogue->ShowLine(line, token);
    else
        co_await views.Dialogue->ShowLineAsync(line, line.Metadata.AutoContinueAfterVoice || node.AutoContinueAfterVoice, token);

    // Asked again, since an item may have arrived while the line was being read.
    if (!_inventory.HasRecentlyAcquiredVariant()) co_return;
    views.Dialogue->HideButtons();
    co_await _getItem.RunAsync(views.GetItem, node, token);
}

Task<std::optional<int>> NpcDialogueRunner::ChooseOption(DialogueContent content, NpcDialogueViews views, CancelToken token) {
    const NodeMetadata& node = content.Node;
    // The tags are tested in this order, so on a node with several the first match decides.
    if (node.HasTag(SpeakingTags::SpeakingExercise)) {
        views.Dialogue->HideButtons();
        co_return co_await _speaking.RunAsync(views.Speaking, views.SpeakingMedia,
                                              std::make_shared<SpeakingDialogueLineView>(views.Dialogue), content.Options, node,
                                              _prevLine, token);
    }
    if (node.HasTag(GiveItemTags::GiveItem)) {
        views.Dialogue->ShowExitOnly();  // a tap beside the item, even on its receiver, isn't a way to leave
        co_return co_await _giveItem.RunAsync(views.GiveItem, content.Options, node, token);
    }
    if (node.HasTag(ShopMenuTag)) {
        views.Dialogue->Hide();
        co_await _shop.RunAsync(views.Shop, node.GetHeader(ShopHeader).value_or(""), token);
        co_return FirstAvailable(content.Options);
    }
    co_return co_await ChooseCard(content, views.Dialogue, token);
}

Task<std::optional<int>> NpcDialogueRunner::ChooseCard(DialogueContent content, Ref<INpcDialogueView> view, CancelToken token) {
    // Shuffles this coroutine's own copy; the session's order stays. Ids travel with their
    // options: if 1, 2, 3 becomes 3, 1, 2, a tap on the first card still yields 3. Tracking gets
    // the order that was shown.
    if (content.Node.ShuffleOptions) IListExtensions::Shuffle(content.Options);
    const auto chosen = co_await view->ShowOptionsAsync(content.Options, token);
    _tracking.TrackDialogueOptionTap(content.Options, chosen);
    co_return chosen;
}
