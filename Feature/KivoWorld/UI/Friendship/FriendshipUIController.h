/*
 * Decides when the friends' button is seen and when its list is open. Construct takes the services
 * and listens to dialogues and visibility; OnStarted then connects the views, so it needs
 * Construct to have run. The list opens and closes through an OpenList, to which this class
 * presents itself as an IHudList.
 */
#pragma once
#include "Dialogue/ConversationSignals.h"
#include "Friendship/FriendshipSignals.h"
#include "Messaging/MessageChannel.h"
#include "Npc/NpcRegistry.h"
#include "Tracking/IKivoWorldTrackingCoordinator.h"
#include "UI/Friendship/FriendshipButtonView.h"
#include "UI/Friendship/FriendshipModalView.h"
#include "UI/Guidance/IUiVisibilityCoordinator.h"
#include "UI/Hud/OpenList.h"

// Keeps the list of friends up to date, and opens it with its button. The button comes and goes with the HUD.
class FriendshipUIController final : public Component, public IHudList {
public:
    // Only pointers to the arguments are kept, so they have to outlive this component.
    void Construct(const NpcRegistry& npcRegistry, ISubscriber<FriendshipListChangedSignal>& friendships,
                   ISubscriber<DialogueStartedSignal>& dialogueStarted, ISubscriber<DialogueCompletedSignal>& dialogueCompleted,
                   ISubscriber<DialogueCanceledSignal>& dialogueCanceled, const IUiVisibilityCoordinator& visibility,
                   ISubscriber<UiVisibilityChangedSignal>& visibilityChanges, IKivoWorldTrackingCoordinator& tracking,
                   OpenList& openList);

    void HideList() override;

protected:
    void OnStarted() override;

private:
    void HandleButtonClicked();
    void ShowList();
    void CloseList();
    void SetDialogueActive(bool active);
    // Can be called at any time and as often as wanted, since it derives everything from the
    // current state.
    void RefreshButton();
    void ShowFriendships(const std::vector<FriendshipEntry>& entries);

    Ref<FriendshipButtonView> _buttonView;
    Ref<FriendshipModalView> _modalView;

    const NpcRegistry* _npcRegistry = nullptr;
    ISubscriber<FriendshipListChangedSignal>* _friendships = nullptr;
    const IUiVisibilityCoordinator* _visibility = nullptr;
    IKivoWorldTrackingCoordinator* _tracking = nullptr;
    OpenList* _openList = nullptr;
    // Kept apart from the HUD's visibility, so that the end of a dialogue doesn't show a button
    // whose HUD is still hidden.
    bool _dialogueActive = false;

public:
    using Serialised = Members<FriendshipUIController, &FriendshipUIController::_buttonView, &FriendshipUIController::_modalView>;
};
