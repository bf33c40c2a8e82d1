/*
 * Runs a greeting bubble through one use of a pooled shopkeeper. Leaving the pool arms the
 * greeting and subscribes to two signals: the scene's activation shows the bubble, and a dialogue
 * with this very character disarms or removes it. Returning to the pool ends both subscriptions
 * and gives the bubble back. Construct has to come first, since the services are used without a
 * test.
 */
#include "Shop/ShopkeeperGreetingBehaviour.h"

#include "Dialogue/IDialogueLineLookup.h"
#include "Foundation/KivoWorldLog.h"
#include "Npc/NpcController.h"
#include "Pooling/IPrefabPool.h"
#include "Reactions/ReactionRegistry.h"
#include "Scene/SceneObject.h"
#include "UI/Greeting/GreetingIndicatorUIController.h"

void ShopkeeperGreetingBehaviour::Construct(const ReactionRegistry& reactionRegistry, IPrefabPool& pool, Scope& scope,
                                            IDialogueLineLookup& lineLookup, ISubscriber<SceneActivatedSignal>& sceneActivated,
                                            ISubscriber<DialogueStartedSignal>& dialogueStarted) {
    _reactionRegistry = &reactionRegistry;
    _pool = &pool;
    _scope = &scope;
    _lineLookup = &lineLookup;
    _sceneActivated = &sceneActivated;
    _dialogueStarted = &dialogueStarted;
}

void ShopkeeperGreetingBehaviour::OnGetFromPool() {
    _isGreetingPending = true;
    _use.Restart();
    _sceneActivated->Subscribe(_use, [this](const SceneActivatedSignal&) {
        // The exchange lets only the first activation greet; a second one would otherwise fetch
        // another bubble and lose hold of the first.
        if (std::exchange(_isGreetingPending, false)) ShowGreeting();
    });
    _dialogueStarted->Subscribe(_use, [this](const DialogueStartedSignal& started) {
        if (started.NpcKey != _npcController->GetNpcKey()) return;
        // A talk that starts before the scene is active cancels the greeting that is still to
        // come.
        _isGreetingPending = false;
        HideGreeting();
    });
}

void ShopkeeperGreetingBehaviour::OnReturnToPool() {
    _use.End();
    HideGreeting();
}

void ShopkeeperGreetingBehaviour::ShowGreeting() {
    LocalizedDialogueLine line;
    if (!_lineLookup->TryGetLocalizedLine(GreetingLineId, line)) return;
    const ReactionEntry* entry = _reactionRegistry->TryGetReactionEntry(ReactionKey::GreetingIndicator);
    if (!entry) return KivoWorldLog.Error("No ReactionEntry registered for GreetingIndicator");
    _indicator = _pool->GetInjected(entry->Prefab, Vector3(0), *_scope).Find<GreetingIndicatorUIController>();
    _indicator->Show(*_npcController, line.Text);
}

void ShopkeeperGreetingBehaviour::HideGreeting() {
    // Emptying the reference first means a bubble is released once, however often this is called,
    // and one that no longer exists is skipped.
    if (const auto indicator = std::exchange(_indicator, nullptr).Lock()) _pool->Release(&indicator->Object());
}
