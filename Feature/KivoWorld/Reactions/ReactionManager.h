/*
 * Joins the signals of the conversation, the characters, the scene and the world level to two
 * helpers that do the visible work. QuestIndicators holds the marks over characters, and
 * ScreenReactions holds the queue and the widgets that are playing. The manager itself decides
 * only when something is shown, released or cleared. The constructor merely stores its services;
 * nothing reacts until Start has subscribed, and queued reactions move on only while Tick is
 * called.
 */
#pragma once
#include "Dialogue/ConversationSignals.h"
#include "Injection/EntryPoints.h"
#include "Messaging/MessageChannel.h"
#include "Npc/NpcSignals.h"
#include "Reactions/IReactionManager.h"
#include "Reactions/QuestIndicators.h"
#include "Reactions/ScreenReactions.h"
#include "Scenes/SceneSignals.h"
#include "WorldLevel/IRewardPresentationDirector.h"
#include "WorldLevel/WorldLevelSignals.h"

class IPostDialogueGate;

// Emotes play at once. XP and hearts wait their turn, and until the conversation is over and the camera has come to rest.
class ReactionManager final : public IReactionManager, public IStartable, public ITickable, public Living {
public:
    // The services are kept as references, here and in the two helpers, so they must outlive the
    // manager.
    ReactionManager(const ReactionRegistry& registry, Scope& scope, INpcManager& npcs, IPrefabPool& pool,
                    const ICameraController& camera, IScreenVectaPanelProvider& panel, IRewardPresentationDirector& rewards,
                    const IPostDialogueGate& gate, const Clocks& clocks, const CancelSource& activityCancellation,
                    ISubscriber<PostDialogueQuestListChangedSignal>& questLists, ISubscriber<NpcSpawnSignal>& spawns,
                    ISubscriber<SceneUnloadingSignal>& sceneUnloading, ISubscriber<PostDialogueQuestCompletedSignal>& completions,
                    ISubscriber<NpcEmoteSignal>& emotes, ISubscriber<DialogueStartedSignal>& dialogueStarts,
                    ISubscriber<WorldScoreChangedSignal>& scores);

    void Start() override;
    void Tick() override;
    // Clears the queue and the reward reactions, so tasks that wait for them end. Emotes that are
    // playing are spared.
    void Dispose();

    void SetTalkIndicator(NpcKey npcKey, bool wanted) override { _indicators.SetTalkIndicator(npcKey, wanted); }
    // The reward's HeartsFlurry stage. It ends when the hearts reach the level bar.
    Task<> PlayFlurryAsync(RewardContext context, CancelToken token);

private:
    void OnQuestCompleted(const PostDialogueQuestCompletedSignal& completion);
    void OnEmote(const NpcEmoteSignal& signal);
    void ClearRewardReactions();
    // Used both to register and to unregister the stage, so that the two calls name the same
    // method and object.
    RewardStageHandler FlurryHandler() { return RewardStageHandler::Of<&ReactionManager::PlayFlurryAsync>(*this); }

    INpcManager& _npcs;
    const ICameraController& _camera;
    IRewardPresentationDirector& _rewards;
    const IPostDialogueGate& _gate;
    // Delta runs down the reactions' time limits, while Real times the landing of the hearts.
    const Clocks& _clocks;
    // A token drawn from the source that the constructor is given. Start watches it.
    const CancelToken _activityCancellation;
    ISubscriber<PostDialogueQuestListChangedSignal>& _questLists;
    ISubscriber<NpcSpawnSignal>& _spawns;
    ISubscriber<SceneUnloadingSignal>& _sceneUnloading;
    ISubscriber<PostDialogueQuestCompletedSignal>& _completions;
    ISubscriber<NpcEmoteSignal>& _emotes;
    ISubscriber<DialogueStartedSignal>& _dialogueStarts;
    ISubscriber<WorldScoreChangedSignal>& _scores;

    QuestIndicators _indicators;
    ScreenReactions _reactions;
    // Kept as a member so that Dispose can end the watch that Start began.
    CancelCallback _onActivityCancelled;
};
