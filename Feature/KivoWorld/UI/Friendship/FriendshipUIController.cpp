/*
 * Links the button, the list and the signals that affect them. Taps go through the shared
 * OpenList, which knows whether this list is the open one, so no flag for that is kept here.
 * Dialogue and visibility signals all end in RefreshButton, which works out the button's state
 * afresh, and changed friendships become sorted rows.
 */
#include "UI/Friendship/FriendshipUIController.h"

void FriendshipUIController::Construct(const NpcRegistry& npcRegistry, ISubscriber<FriendshipListChangedSignal>& friendships,
                                       ISubscriber<DialogueStartedSignal>& dialogueStarted,
                                       ISubscriber<DialogueCompletedSignal>& dialogueCompleted,
                                       ISubscriber<DialogueCanceledSignal>& dialogueCanceled,
                                       const IUiVisibilityCoordinator& visibility,
                                       ISubscriber<UiVisibilityChangedSignal>& visibilityChanges,
                                       IKivoWorldTrackingCoordinator& tracking, OpenList& openList) {
    _npcRegistry = &npcRegistry;
    _friendships = &friendships;
    _visibility = &visibility;
    _tracking = &tracking;
    _openList = &openList;
    // These subscriptions can fire before OnStarted or after the views are gone, which is why
    // RefreshButton checks for the button.
    dialogueStarted.Subscribe(*this, [this](const auto&) { SetDialogueActive(true); });
    dialogueCompleted.Subscribe(*this, [this](const auto&) { SetDialogueActive(false); });
    dialogueCanceled.Subscribe(*this, [this](const auto&) { SetDialogueActive(false); });
    visibilityChanges.Subscribe(*this, [this](const UiVisibilityChangedSignal& change) {
        // RefreshButton asks about these two elements only, so other changes can't alter its
        // result.
        if (change.Element == UiElement::Hud || change.Element == UiElement::QuestButton) RefreshButton();
    });
}

void FriendshipUIController::OnStarted() {
    _buttonView->Clicked.Subscribe(*this, [this] { HandleButtonClicked(); });
    _modalView->BackdropClicked.Subscribe(*this, [this] { CloseList(); });
    _modalView->ExitClicked.Subscribe(*this, [this] { CloseList(); });
    // Waits until now, unlike the subscriptions in Construct, because its handler uses the modal
    // view without a check.
    _friendships->Subscribe(*this, [this](const auto& list) { ShowFriendships(list.Entries); });
    RefreshButton();
}

void FriendshipUIController::HandleButtonClicked() {
    // Read before anything changes, so the tracking tells the state in which the tap happened: a
    // tap that opens the list is reported from "hud" as "closed".
    const bool isOpen = _openList->Is(*this);
    _tracking->TrackInteraction(isOpen ? "friendship_menu" : "hud", "friendship_button", "menu_tap", isOpen ? "open" : "closed",
                                true);
    isOpen ? CloseList() : ShowList();
}

void FriendshipUIController::ShowList() {
    _openList->Open(*this);
    _modalView->Show();
    _tracking->TrackUiShow("hud", "menu", "friendship_menu", "open");
    _buttonView->SetHighlighted(true);
}

void FriendshipUIController::CloseList() {
    // Another list may be the open one, and that must stay open.
    if (_openList->Is(*this)) _openList->Close();
}

// The override of IHudList that takes the list off the screen. CloseList doesn't call it but only
// tells the OpenList.
void FriendshipUIController::HideList() {
    _modalView->Hide();
    _buttonView->SetHighlighted(false);
}

void FriendshipUIController::SetDialogueActive(bool active) {
    _dialogueActive = active;
    RefreshButton();
}

void FriendshipUIController::RefreshButton() {
    if (!_buttonView) return;  // a conversation also ends when its place is unloaded
    const bool visible = _visibility->IsVisible(UiElement::Hud) && !_dialogueActive;
    _buttonView->SetVisible(visible);
    _buttonView->SetInCorner(!_visibility->IsVisible(UiElement::QuestButton));
    // Without its button the list may not stay open, so a starting dialogue closes it too.
    if (!visible) CloseList();
}

void FriendshipUIController::ShowFriendships(const std::vector<FriendshipEntry>& entries) {
    std::vector<FriendshipItemData> rows;
    // Entries without a character have no avatar to look up and get no row.
    for (const FriendshipEntry& entry : entries)
        if (entry.NpcKey != NpcKey::None)
            rows.push_back({entry.DisplayName, entry.Score, _npcRegistry->GetNpcEntry(entry.NpcKey).Avatar.Share()});
    // The highest score comes first, and equal scores keep the order of the entries: A 3, B 5, C 3
    // becomes B, A, C.
    std::ranges::stable_sort(rows, std::greater(), &FriendshipItemData::Score);
    _modalView->UpdateFriendships(rows);
}
