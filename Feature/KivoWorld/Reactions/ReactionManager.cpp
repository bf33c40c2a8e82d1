/*
 * Turns game signals into indicators and screen reactions. Start connects the signals: quest
 * lists, spawns and released indicators go to _indicators, while emotes and completed quests go to
 * _reactions. Emotes play at once, but XP and hearts are queued, and Tick releases them when
 * neither the dialogue gate nor a camera transition holds them back. Several events clear what is
 * queued or playing, some of them sparing emotes. Dispose withdraws the reward stage and ends the
 * watch on the activity's cancellation.
 */
#include "Reactions/ReactionManager.h"

#include "Camera/ICameraController.h"
#include "Dialogue/IPostDialogueGate.h"
#include "Loop/Clocks.h"
#include "Npc/INpcManager.h"
#include "Reactions/Widgets/EmoteReactionVectaUI.h"
#include "Reactions/Widgets/FriendshipReactionVectaUI.h"
#include "Reactions/Widgets/XpReactionVectaUI.h"

ReactionManager::ReactionManager(const ReactionRegistry& registry, Scope& scope, INpcManager& npcs, IPrefabPool& pool,
                                 const ICameraController& camera, IScreenVectaPanelProvider& panel,
                                 IRewardPresentationDirector& rewards, const IPostDialogueGate& gate, const Clocks& clocks,
                                 const CancelSource& activityCancellation,
                                 ISubscriber<PostDialogueQuestListChangedSignal>& questLists, ISubscriber<NpcSpawnSignal>& spawns,
                                 ISubscriber<SceneUnloadingSignal>& sceneUnloading,
                                 ISubscriber<PostDialogueQuestCompletedSignal>& completions, ISubscriber<NpcEmoteSignal>& emotes,
                                 ISubscriber<DialogueStartedSignal>& dialogueStarts, ISubscriber<WorldScoreChangedSignal>& scores)
    : _npcs(npcs),
      _camera(camera),
      _rewards(rewards),
      _gate(gate),
      _clocks(clocks),
      _activityCancellation(activityCancellation),
      _questLists(questLists),
      _spawns(spawns),
      _sceneUnloading(sceneUnloading),
      _completions(completions),
      _emotes(emotes),
      _dialogueStarts(dialogueStarts),
      _scores(scores),
      _indicators(registry, scope, npcs, pool),
      _reactions(npcs, camera, panel) {}

void ReactionManager::Start() {
    _questLists.Subscribe(*this, [this](const auto& list) { _indicators.SetQuests(list.Quests); });
    _spawns.Subscribe(*this, [this](const auto& spawn) { _indicators.Refresh(spawn.NpcKey); });
    // While an indicator is suppressed, ShowQuest spawns none, so the release has to ask again for
    // the one that is due.
    _npcs.QuestIndicatorReleased().Subscribe(*this, [this](NpcKey npcKey) { _indicators.Refresh(npcKey); });
    _sceneUnloading.Subscribe(*this, [this](const auto&) {
        _indicators.Forget();
        _reactions.Clear();
    });
    _completions.Subscribe(*this, [this](const auto& completion) { OnQuestCompleted(completion); });
    _emotes.Subscribe(*this, [this](const auto& signal) { OnEmote(signal); });
    _rewards.RegisterStage(RewardStage::HeartsFlurry, FlurryHandler());

    _onActivityCancelled.Watch(_activityCancellation, [this] { ClearRewardReactions(); });
    // Over a reading or a show, whose start names no speaker, even an emote would hide the words.
    _dialogueStarts.Subscribe(
        *this, [this](const auto& start) { start.NpcKey == NpcKey::None ? _reactions.Clear() : ClearRewardReactions(); });
    _scores.Subscribe(*this, [this](const auto& score) {
        // Only a course's initial score clears the rewards. Later score changes leave them
        // playing.
        if (score.IsInitialForCourse) ClearRewardReactions();
    });
}

void ReactionManager::Tick() {
    _indicators.FollowCharacters();
    // Released before Advance, so a new reaction already loses this frame's delta from its time
    // limit.
    if (!_gate.IsDialogueGateActive() && !_camera.IsTransitioning()) _reactions.ReleaseNext();
    _reactions.Advance(_clocks.Delta());
}

void ReactionManager::Dispose() {
    // The handler is built anew here from the same method and object that Start registered.
    _rewards.UnregisterStage(RewardStage::HeartsFlurry, FlurryHandler());
    _onActivityCancelled.Dispose();
    ClearRewardReactions();
}

void ReactionManager::OnQuestCompleted(const PostDialogueQuestCompletedSignal& completion) {
    // A quest that awards no XP shows no badge.
    if (completion.XpAwarded <= 0) return;
    const NpcKey giver = NpcHelper::GetNpcKeyFromString(completion.Definition.NpcKey);
    // The amount is copied into the callback, because the widget is configured only when the queue
    // releases it, after the signal's handler has returned.
    const auto configure = [xp = completion.XpAwarded](XpReactionVectaUI& widget) { widget.SetXpAwarded(xp); };
    _reactions.QueueReaction<XpReactionVectaUI>(giver, configure).Forget();
}

void ReactionManager::OnEmote(const NpcEmoteSignal& signal) {
    if (!EmoteReactionVectaUI::HasReaction(signal.Emote)) return;
    // Emotes skip the queue, so they also play during a conversation or a camera move.
    _reactions.PlayReactionNow<EmoteReactionVectaUI>(signal.NpcKey,
                                                     [emote = signal.Emote](auto& widget) { widget.SetEmote(emote); });
}

void ReactionManager::ClearRewardReactions() {
    // The test names what is spared: emotes that are playing go on. The queue is emptied without a
    // test, which costs no emote, since OnEmote never queues one.
    _reactions.Clear([](IVectaPanelWidget& widget) { return dynamic_cast<EmoteReactionVectaUI*>(&widget) != nullptr; });
}

// Queues the hearts, waits for their turn, then waits until they land. The context is taken by
// value, so it stays valid across the waits.
Task<> ReactionManager::PlayFlurryAsync(RewardContext context, CancelToken token) {
    using Hearts = FriendshipReactionVectaUI;
    token.ThrowIfCancelled();
    const NpcKey npcKey = context.Score.DialogueNpcKey;
    _reactions.QueueReaction<Hearts>(npcKey).Forget();
    while (_reactions.IsPending<Hearts>(npcKey)) co_await NextFrame(token);

    // Nothing is active if the character was absent, no widget was free or the queue was cleared.
    // The stage then ends at once instead of holding up its caller.
    const auto* hearts = _reactions.FindActive<Hearts>(npcKey);
    if (!hearts) co_return;
    // Measured on the real clock: hearts found at 10.0 s that need 1.2 s let the stage end on the
    // first frame from 11.2 s. If they are cleared or reclaimed earlier, the loop ends with them.
    const double landing = _clocks.Real() + hearts->HeartsArrivalSeconds();
    while (_clocks.Real() < landing && _reactions.FindActive<Hearts>(npcKey)) co_await NextFrame(token);
}
