/*
 * Keeps the HUD's quest button, its badge and the quest list in step with the quest data,
 * conversations and guidance. Signals and view events arrive through subscriptions.
 * RefreshQuestButton alone decides whether the button shows, from the dialogue flag and the
 * visibility coordinator, and a hidden button takes the list down with it. Whether the list is
 * open is recorded in the shared OpenList, not here. Construct must run before OnStarted, which
 * uses the stored pointers.
 */
#include "UI/Quests/QuestUIController.h"

void QuestUIController::Construct(IDialogueLineLookup& lines, ISfxManager& sfx, IKivoWorldTrackingCoordinator& tracking,
                                  const NpcRegistry& npcRegistry, IQuestDestinationResolver& destinations,
                                  IQuestNavigator& navigator, IUiVisibilityCoordinator& visibility, IUiPointer& pointer,
                                  OpenList& openList, IPublisher<QuestReminderToastRequestedSignal>& reminderRequests,
                                  ISubscriber<QuestListChangedSignal>& questList,
                                  ISubscriber<UiVisibilityChangedSignal>& visibilityChanges,
                                  ISubscriber<DialogueStartedSignal>& dialogueStarted,
                                  ISubscriber<DialogueCompletedSignal>& dialogueCompleted,
                                  ISubscriber<DialogueCanceledSignal>& dialogueCanceled) {
    _lines = &lines;
    _sfx = &sfx;
    _tracking = &tracking;
    _npcRegistry = &npcRegistry;
    _destinations = &destinations;
    _navigator = &navigator;
    _visibility = &visibility;
    _pointer = &pointer;
    _openList = &openList;
    _reminderRequests = &reminderRequests;
    _questList = &questList;
    // These subscriptions begin before OnStarted has wired the views, whereas the quest list is
    // only subscribed to there, because its handler uses both views unchecked.
    visibilityChanges.Subscribe(*this, [this](const auto& change) {
        if (change.Element == UiElement::QuestButton) RefreshQuestButton();
    });
    dialogueStarted.Subscribe(*this, [this](const auto&) { SetDialogueActive(true); });
    dialogueCompleted.Subscribe(*this, [this](const auto&) { SetDialogueActive(false); });
    // A cancelled conversation must clear the flag just as a completed one does, or the button
    // would stay hidden.
    dialogueCanceled.Subscribe(*this, [this](const auto&) { SetDialogueActive(false); });
}

void QuestUIController::OnStarted() {
    _buttonView->Clicked.Subscribe(*this, [this] { HandleButtonClicked(); });
    _modalView->BackdropClicked.Subscribe(*this, [this] { CloseList(); });
    _modalView->ExitClicked.Subscribe(*this, [this] { CloseList(); });
    _modalView->QuestItemClicked.Subscribe(*this, [this](const QuestItemData& item) { TravelToGiver(item); });
    _questList->Subscribe(*this, [this](const auto& list) { HandleQuestListChanged(list.Quests); });

    // Applies the current state at once, since no signal need arrive after the start.
    RefreshQuestButton();
    _questButtonAnchor = _buttonView->CreatePointerAnchor();
    _pointer->SetAnchor(UiElement::QuestButton, *_questButtonAnchor);
}

void QuestUIController::OnDestroyed() {
    if (!_questButtonAnchor) return;  // it never started
    if (_visibility->IsVisible(UiElement::QuestPanel, false)) _visibility->SetVisible(UiElement::QuestPanel, false);
    // The exchange empties the member, so a second call stops at the check above, while the
    // temporary keeps the anchor alive until ClearAnchor returns.
    _pointer->ClearAnchor(UiElement::QuestButton, *std::exchange(_questButtonAnchor, nullptr));
}

void QuestUIController::HandleQuestListChanged(const std::vector<QuestEntry>& quests) {
    std::vector<QuestItemData> rows;
    for (const QuestEntry& quest : quests) {
        // Chats and quests without a giver get no row, as there is nobody to travel to. The badge
        // below is judged on the full list instead.
        if (quest.IsChat() || quest.QuestGiver == NpcKey::None) continue;
        rows.push_back({quest, quest.QuestGiver, _lines->GetLocalizedLine(quest.DescriptionLineId).Text,
                        _npcRegistry->GetNpcEntry(quest.QuestGiver).Avatar.Share()});
    }
    // Sorted by the localised text, so the order depends on the language. Rows with equal text
    // keep the order of the incoming list.
    std::ranges::stable_sort(rows, {}, &QuestItemData::Description);

    // Completed quests keep their row but do not light the badge: one completed quest and one chat
    // give one row and no badge.
    const auto isOpenTask = [](const QuestEntry& quest) { return !quest.IsChat() && quest.State != QuestState::Completed; };
    _buttonView->SetBadgeVisible(std::ranges::any_of(quests, isOpenTask));
    _modalView->UpdateQuests(rows);
}

void QuestUIController::SetDialogueActive(bool active) {
    _dialogueActive = active;
    RefreshQuestButton();
}

// The list goes with its button.
void QuestUIController::RefreshQuestButton() {
    if (!_buttonView) return;  // a conversation also ends when its place is unloaded
    const bool isVisible = !_dialogueActive && _visibility->IsVisible(UiElement::QuestButton);
    _buttonView->SetVisible(isVisible);
    if (!isVisible) CloseList();
}

void QuestUIController::HandleButtonClicked() {
    // Read before the toggle, because the tracking call reports the state that the tap found:
    // "open" for a tap that closes the list.
    const bool isOpen = _openList->Is(*this);
    _sfx->Play(_buttonSfx);
    // Guidance that points at another element is left alone.
    if (_pointer->Target() == UiElement::QuestButton) _pointer->Dismiss();
    _tracking->TrackInteraction(isOpen ? "quest_menu" : "hud", "quest_button", "quest_menu_tap", isOpen ? "open" : "closed",
                                true);
    isOpen ? CloseList() : ShowList();
}

void QuestUIController::ShowList() {
    // CloseList and HandleButtonClicked ask _openList whether this list is open, so it has to be
    // told here.
    _openList->Open(*this);
    _modalView->SetTitle(_lines->GetLocalizedLine("quest_modal_title").Text);
    _modalView->Show();
    _visibility->SetVisible(UiElement::QuestPanel, true);
    _tracking->TrackUiShow("hud", "menu", "quest_menu", "open");
}

void QuestUIController::CloseList() {
    // Does nothing unless this list is the open one, so RefreshQuestButton can call it on every
    // hidden refresh.
    if (_openList->Is(*this)) _openList->Close();
}

void QuestUIController::HideList() {
    // Undoes what ShowList did to the modal and the panel's visibility, but leaves _openList
    // untouched.
    _modalView->Hide();
    _visibility->SetVisible(UiElement::QuestPanel, false);
}

// The trip may unload this place, so it must not hold this controller. The reminder is then shown by that of the next place.
void QuestUIController::TravelToGiver(const QuestItemData& item) {
    _sfx->Play(_itemSfx);
    const auto destination = _destinations->TryResolveNpc(item.NextQuestNpcKey);
    // Without a destination the tap has only made its sound, and the list stays open.
    if (!destination) return;
    CloseList();
    // The locked navigator keeps the world's services, and with them the publisher.
    const auto travel = [navigator = Ref(*_navigator).Lock(), reminders = _reminderRequests, destination = *destination,
                         transition = _travelTransition, questKey = item.QuestKey()](this auto) -> Task<> {
        // The closure is its own by-value parameter, so its captures live in the coroutine frame
        // after the local travel is gone. The reminder waits for the navigation to end, and an
        // exception from it skips the reminder.
        co_await navigator->NavigateAsync(destination, QuestNavigationLevel::WalkIn, transition);
        reminders->Publish({questKey});
    };
    travel().Forget();
}
