/*
 * Ties a QuestIndicatorView to the pool and the frame loop. Once taken from the pool, the
 * component is given its content through BindQuest or BindTalk and its place through SetPosition,
 * and from then on LateUpdate moves the view after the camera. Its return to the pool ends the
 * subscription of that use.
 */
#pragma once
#include "Interaction/InteractionSignals.h"
#include "Messaging/MessageChannel.h"
#include "Pooling/IPoolable.h"
#include "Records/Members.h"
#include "UI/QuestIndicator/QuestIndicatorView.h"

class Documents;
class ICameraController;
class INpcManager;

// Keeps an indicator over its object's place in the world while the camera shows the overview. Tapping it is like tapping the
// character.
class QuestIndicatorUIController final : public Component, public IPoolable, public ILateUpdate {
public:
    static constexpr int ExecutionOrder = 2000;  // after the camera has moved

    void Construct(const ICameraController& camera, const INpcManager& npcs, const NpcRegistry& registry,
                   const Documents& documents, IPublisher<ExternalInteractionRequestedSignal>& interactionRequested);

    void BindQuest(const QuestEntry& quest) { _questIndicatorView->BindQuest(quest, *_registry); }
    // A talk has no quest state to derive a class from, so it borrows that of a new quest. The
    // false keeps it from being pinned to the edge.
    void BindTalk(NpcKey npcKey) { _questIndicatorView->Bind(npcKey, QuestIndicatorView::NewClass, false, *_registry); }
    void SetPosition(Vector3 position);

    void OnGetFromPool() override;
    void OnReturnToPool() override;
    void LateUpdate() override;

private:
    void OnTapped(NpcKey npcKey);

    Ref<QuestIndicatorView> _questIndicatorView;
    OffscreenInsets _offscreenInsets;

    const ICameraController* _camera = nullptr;
    const INpcManager* _npcs = nullptr;
    const NpcRegistry* _registry = nullptr;
    const Documents* _documents = nullptr;
    IPublisher<ExternalInteractionRequestedSignal>* _interactionRequested = nullptr;
    // Covers one stay outside the pool, while the component itself lives on.
    Lifetime _use{*this};

public:
    using Serialised = Members<QuestIndicatorUIController, &QuestIndicatorUIController::_questIndicatorView,
                               &QuestIndicatorUIController::_offscreenInsets>;
};
