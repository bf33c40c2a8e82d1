/*
 * Declares the controller that ties the quest button and the quest modal to the game's services.
 * Views and assets come in through the Serialised list, services through Construct. As an IHudList
 * it can also be told from outside to hide.
 */
#pragma once
#include "Audio/ISfxManager.h"
#include "Dialogue/ConversationSignals.h"
#include "Dialogue/IDialogueLineLookup.h"
#include "Npc/NpcRegistry.h"
#include "Quest/Navigation/IQuestDestinationResolver.h"
#include "Quest/Navigation/IQuestNavigator.h"
#include "Quest/QuestSignals.h"
#include "Quest/QuestToastSignals.h"
#include "Tracking/IKivoWorldTrackingCoordinator.h"
#include "UI/Guidance/IUiVisibilityCoordinator.h"
#include "UI/Hud/OpenList.h"
#include "UI/Quests/QuestButtonView.h"
#include "UI/Quests/QuestModalView.h"

// The list of the day's quests, and the button that opens it. A tap on a row takes the learner to whoever waits there.
class QuestUIController final : public Component, public IHudList {
public:
    // Keeps the addresses of the services it stores, so those must outlive the controller. The
    // visibility and dialogue subscribers are used on the spot and not stored, while the quest
    // list is kept for OnStarted.
    void Construct(IDialogueLineLookup& lines, ISfxManager& sfx, IKivoWorldTrackingCoordinator& tracking,
                   const NpcRegistry& npcRegistry, IQuestDestinationResolver& destinations, IQuestNavigator& navigator,
                   IUiVisibilityCoordinator& visibility, IUiPointer& pointer, OpenList& openList,
                   IPublisher<QuestReminderToastRequestedSignal>& reminderRequests,
                   ISubscriber<QuestListChangedSignal>& questList, ISubscriber<UiVisibilityChangedSignal>& visibilityChanges,
                   ISubscriber<DialogueStartedSignal>& dialogueStarted, ISubscriber<DialogueCompletedSignal>& dialogueCompleted,
                   ISubscriber<DialogueCanceledSignal>& dialogueCanceled);

    // Only hides the view. Code in this class that wants the list closed goes through CloseList,
    // so that _openList learns of it too.
    void HideList() override;

protected:
    void OnStarted() override;
    void OnDestroyed() override;

private:
    void HandleQuestListChanged(const std::vector<QuestEntry>& quests);
    void SetDialogueActive(bool active);
    void RefreshQuestButton();
    void HandleButtonClicked();
    void ShowList();
    void CloseList();
    void TravelToGiver(const QuestItemData& item);

    // These references and assets are named again in Serialised below, and a new one must be added
    // there as well.
    Ref<QuestButtonView> _buttonView;
    Ref<QuestModalView> _modalView;
    Asset<Template> _travelTransition;
    Asset<SfxAsset> _buttonSfx, _itemSfx;

    // The pointers from here on are borrowed and null until Construct has run.
    IDialogueLineLookup* _lines = nullptr;
    ISfxManager* _sfx = nullptr;
    IKivoWorldTrackingCoordinator* _tracking = nullptr;
    const NpcRegistry* _npcRegistry = nullptr;
    IQuestDestinationResolver* _destinations = nullptr;
    IQuestNavigator* _navigator = nullptr;
    IUiVisibilityCoordinator* _visibility = nullptr;
    IUiPointer* _pointer = nullptr;
    OpenList* _openList = nullptr;
    IPublisher<QuestReminderToastRequestedSignal>* _reminderRequests = nullptr;
    ISubscriber<QuestListChangedSignal>* _questList = nullptr;

    // Kept apart from the coordinator's own state, so a visibility change during a conversation
    // cannot bring the button back.
    bool _dialogueActive = false;
    // Set at the end of OnStarted and emptied in OnDestroyed, where null means there is nothing to
    // undo.
    std::shared_ptr<IUiPointerAnchor> _questButtonAnchor;

public:
    using Serialised =
        Members<QuestUIController, &QuestUIController::_buttonView, &QuestUIController::_modalView,
                &QuestUIController::_travelTransition, &QuestUIController::_buttonSfx, &QuestUIController::_itemSfx>;
};
