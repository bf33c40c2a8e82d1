/*
 * Declares a pooled component whose state falls into two kinds: the services, which Construct
 * sets, and the state of a single use, which OnGetFromPool and OnReturnToPool start and end.
 */
#pragma once
#include "Dialogue/ConversationSignals.h"
#include "Messaging/MessageChannel.h"
#include "Pooling/IPoolable.h"
#include "Records/Members.h"
#include "Scene/Component.h"
#include "Scenes/SceneSignals.h"
#include "Tasks/Lifetime.h"

class GreetingIndicatorUIController;
class IDialogueLineLookup;
class IPrefabPool;
class NpcController;
class Scope;
struct ReactionRegistry;

// On a shopkeeper's body: greets with a bubble once the learner has come in, until the two of them talk.
class ShopkeeperGreetingBehaviour final : public Component, public IPoolable {
public:
    static constexpr const char* GreetingLineId = "shop_greeting";

    void Construct(const ReactionRegistry& reactionRegistry, IPrefabPool& pool, Scope& scope, IDialogueLineLookup& lineLookup,
                   ISubscriber<SceneActivatedSignal>& sceneActivated, ISubscriber<DialogueStartedSignal>& dialogueStarted);

    void OnGetFromPool() override;
    void OnReturnToPool() override;

private:
    void ShowGreeting();
    void HideGreeting();

    // Comes from the serialised data, not from Construct; it tells whose dialogue ends the
    // greeting.
    Ref<NpcController> _npcController;

    const ReactionRegistry* _reactionRegistry = nullptr;
    IPrefabPool* _pool = nullptr;
    Scope* _scope = nullptr;
    IDialogueLineLookup* _lineLookup = nullptr;
    ISubscriber<SceneActivatedSignal>* _sceneActivated = nullptr;
    ISubscriber<DialogueStartedSignal>* _dialogueStarted = nullptr;

    // The bubble belongs to the pool, so this only refers to it; empty while none is shown.
    Ref<GreetingIndicatorUIController> _indicator;
    bool _isGreetingPending = false;
    // Carries the signal subscriptions, so that a body lying in the pool doesn't react to them.
    Lifetime _use{*this};

public:
    using Serialised = Members<ShopkeeperGreetingBehaviour, &ShopkeeperGreetingBehaviour::_npcController>;
};
