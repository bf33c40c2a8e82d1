#include "UI/Quests/QuestUIController.h"

#include "UI/Quests/QuestToastPolicy.h"

void QuestUIController::Construct(ISceneCompositionManager& scenes, IDialogueLineLookup& lines, INpcDisplayNames& displayNames,
                                  IRewardPresentationDirector& director, IPostDialogueGate& dialogueGate, ISfxManager& sfx,
                                  IKivoWorldTrackingCoordinator& tracking, const NpcRegistry& npcRegistry,
                                  IQuestDestinationResolver& destinations, IQuestNavigator& navigator,
                                  IReadingPlacementManager& readings, IUiVisibilityCoordinator& visibility, IUiPointer& pointer,
                                  IPublisher<QuestToastShowingSignal>& toastShowing,
                                  IPublisher<QuestReminderToastRequestedSignal>& reminderRequests, Scope& signals) {
    _scenes = &scenes;
    _lines = &lines;
    _displayNames = &displayNames;
    _director = &director;
    _dialogueGate = &dialogueGate;
    _sfx = &sfx;
    _tracking = &tracking;
    _npcRegistry = &npcRegistry;
    _destinations = &destinations;
    _navigator = &navigator;
    _readings = &readings;
    _visibility = &visibility;
    _pointer = &pointer;
    _toastShowing = &toastShowing;
    _reminderRequests = &reminderRequests;
    _signals = &signals;
}

void QuestUIController::OnStarted() {
    _readings->ReadingPlaced.Subscribe(*this, [this](const std::string& questKey) { TrySceneReminder(questKey); });
    _buttonView->Clicked.Subscribe(*this, [this] { HandleButtonClicked(); });
    _toastView->Clicked.Subscribe(*this, [this] { HandleToastClicked(); });
    _toastView->ShowingChanged.Subscribe(*this, [this](bool isShowing) {
        _toastViewShowing = isShowing;
        PublishToastShowing();
    });
    _modalView->BackdropClicked.Subscribe(*this, [this] { CloseModal(); });
    _modalView->ExitClicked.Subscribe(*this, [this] { CloseModal(); });
    _modalView->QuestItemClicked.Subscribe(*this, [this](const QuestItemData& item) { TravelToGiver(item); });
    ListenToSignals();

    _director->RegisterStage(RewardStage::Toast, RewardStageHandler::Of<&QuestUIController::AwaitActiveToastAsync>(*this));
    RefreshQuestButton();
    _questButtonAnchor = _buttonView->CreatePointerAnchor();
    _pointer->SetAnchor(UiElement::QuestButton, *_questButtonAnchor);
    RemindOnSceneEntryAsync().Forget();
}

void QuestUIController::ListenToSignals() {
    Listen<QuestListChangedSignal>([this](const auto& list) { HandleQuestListChanged(list.Quests); });
    Listen<QuestCompletionRequestedSignal>(
        [this](const auto& request) { _completionRequestedQuestKeys.insert(request.Definition.QuestKey); });
    Listen<PostDialogueQuestAcceptedSignal>([this](const auto& accepted) { HandleQuestAccepted(accepted.Definition); });
    Listen<PostDialogueQuestCompletedSignal>(
        [this](const auto& done) { ShowToast(done.Definition, QuestToastPolicy::GetCompletionToastState(done.Result)); });
    Listen<QuestRetriedSignal>([this](const auto& retried) { _retryToastQuestKeys.insert(retried.Definition.QuestKey); });
    Listen<QuestToastPreviewRequestedSignal>([this](const auto& preview) { ShowPreviewToast(preview.NpcKey, preview.State); });
    Listen<QuestReminderToastRequestedSignal>([this](const auto& request) { QueueQuestReminder(request.QuestKey, false); });
    Listen<DialogueStartedSignal>([this](const auto& started) { HandleDialogueStarted(started.NpcKey); });
    Listen<DialogueCompletedSignal>([this](const auto&) { HandleDialogueEnded(); });
    Listen<DialogueCanceledSignal>([this](const auto&) { HandleDialogueEnded(); });
    Listen<UiVisibilityChangedSignal>([this](const auto& change) {
        if (change.Element == UiElement::QuestButton) RefreshQuestButton();
    });
}

void QuestUIController::OnDisabled() {
    if (_toastView) _toastView->HideToastImmediately();
    PublishToastShowing();
}

void QuestUIController::OnDestroyed() {
    if (!_questButtonAnchor) return;  // it never started
    if (_modalOpen) _visibility->SetVisible(UiElement::QuestPanel, false);
    _pointer->ClearAnchor(UiElement::QuestButton, *std::exchange(_questButtonAnchor, nullptr));
    _director->UnregisterStage(RewardStage::Toast, RewardStageHandler::Of<&QuestUIController::AwaitActiveToastAsync>(*this));
}

const QuestEntry* QuestUIController::FindQuest(const std::string& questKey) const {
    return QuestToastPolicy::TryFindQuest(_quests, questKey);
}

void QuestUIController::HandleQuestListChanged(const std::vector<QuestEntry>& quests) {
    _quests = quests;
    _hasQuests = true;

    std::vector<QuestItemData> rows;
    for (const QuestEntry& quest : quests) {
        if (quest.IsChat() || quest.QuestGiver == NpcKey::None) continue;
        rows.push_back({quest, quest.QuestGiver, _lines->GetLocalizedLine(quest.DescriptionLineId).Text,
                        _npcRegistry->GetNpcEntry(quest.QuestGiver).Avatar.Share()});
    }
    std::ranges::stable_sort(rows, {}, &QuestItemData::Description);

    const auto isOpenTask = [](const QuestEntry& quest) { return !quest.IsChat() && quest.State != QuestState::Completed; };
    _buttonView->SetBadgeVisible(std::ranges::any_of(quests, isOpenTask));
    _modalView->UpdateQuests(rows);
}

void QuestUIController::HandleDialogueStarted(NpcKey npcKey) {
    _dialogueActive = true;
    _toastView->HideToastImmediately();
    RefreshQuestButton();
    CloseModal();
    _waitingQuestKeys = QuestToastPolicy::CollectWaitingQuestKeys(_quests, npcKey);
}

void QuestUIController::HandleDialogueEnded() {
    _dialogueActive = false;
    RefreshQuestButton();
    for (const auto& questKey : std::exchange(_retryToastQuestKeys, {})) QueueQuestReminder(questKey, false);
    for (const auto& questKey : std::exchange(_waitingQuestKeys, {})) QueueQuestReminder(questKey, true);
}

void QuestUIController::RefreshQuestButton() {
    if (_buttonView) _buttonView->SetVisible(!_dialogueActive && _visibility->IsVisible(UiElement::QuestButton));
}

void QuestUIController::HandleButtonClicked() {
    _sfx->Play(_buttonSfx);
    if (_pointer->Target() == UiElement::QuestButton) _pointer->Dismiss();
    _tracking->TrackInteraction(_modalOpen ? "quest_menu" : "hud", "quest_button", "quest_menu_tap",
                                _modalOpen ? "open" : "closed", true);
    _modalOpen ? CloseModal() : OpenModal();
}

void QuestUIController::OpenModal() {
    _modalOpen = true;
    _toastView->HideToastImmediately();  // a long list, or a short screen, has no room for both
    _modalView->SetTitle(_lines->GetLocalizedLine("quest_modal_title").Text);
    _modalView->Show();
    _visibility->SetVisible(UiElement::QuestPanel, true);
    _tracking->TrackUiShow("hud", "menu", "quest_menu", "open");
}

void QuestUIController::CloseModal() {
    if (!std::exchange(_modalOpen, false)) return;
    _modalView->Hide();
    _visibility->SetVisible(UiElement::QuestPanel, false);
}

// The trip may unload this place, so it must not hold this controller. The reminder is then shown by that of the next place.
void QuestUIController::TravelToGiver(const QuestItemData& item) {
    _sfx->Play(_itemSfx);
    const auto destination = _destinations->TryResolveNpc(item.NextQuestNpcKey);
    if (!destination) return;
    CloseModal();
    // The locked navigator keeps the world's services, and with them the publisher.
    const auto travel = [navigator = Ref(*_navigator).Lock(), reminders = _reminderRequests, destination = *destination,
                         transition = _questTapSceneChangeTransition, questKey = item.QuestKey()](this auto) -> Task<> {
        co_await navigator->NavigateAsync(destination, QuestNavigationLevel::WalkIn, transition);
        reminders->Publish({questKey});
    };
    travel().Forget();
}
