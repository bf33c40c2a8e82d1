#pragma once
#include "Audio/ISfxManager.h"
#include "Dialogue/ConversationSignals.h"
#include "Dialogue/IDialogueLineLookup.h"
#include "Dialogue/IPostDialogueGate.h"
#include "Messaging/MessageChannel.h"
#include "Npc/NpcDisplayNames.h"
#include "Npc/NpcRegistry.h"
#include "Quest/Navigation/IQuestDestinationResolver.h"
#include "Quest/Navigation/IQuestNavigator.h"
#include "Quest/QuestSignals.h"
#include "Reading/Placement/IReadingPlacementManager.h"
#include "Scenes/ISceneCompositionManager.h"
#include "Tracking/IKivoWorldTrackingCoordinator.h"
#include "UI/Guidance/IUiVisibilityCoordinator.h"
#include "UI/Quests/QuestButtonView.h"
#include "UI/Quests/QuestModalView.h"
#include "UI/Quests/QuestToastView.h"
#include "WorldLevel/IRewardPresentationDirector.h"

#include <deque>
#include <set>

// Turns what happens to quests into interface: the button with its list, and a queue of toasts. A tap on a row or on a toast
// takes the learner to where the quest goes on.
class QuestUIController final : public Component {
public:
    void Construct(ISceneCompositionManager& scenes, IDialogueLineLookup& lines, INpcDisplayNames& displayNames,
                   IRewardPresentationDirector& director, IPostDialogueGate& dialogueGate, ISfxManager& sfx,
                   IKivoWorldTrackingCoordinator& tracking, const NpcRegistry& npcRegistry,
                   IQuestDestinationResolver& destinations, IQuestNavigator& navigator, IReadingPlacementManager& readings,
                   IUiVisibilityCoordinator& visibility, IUiPointer& pointer, IPublisher<QuestToastShowingSignal>& toastShowing,
                   IPublisher<QuestReminderToastRequestedSignal>& reminderRequests, Scope& signals);

    // The reward stage Toast: it lets the present toast open, for two seconds at most.
    Task<> AwaitActiveToastAsync(RewardContext context, CancelToken token);

protected:
    void OnStarted() override;
    void OnDisabled() override;
    void OnDestroyed() override;

private:
    struct PendingToast {
        std::string Text;
        std::shared_ptr<const Texture> Icon;
        QuestToastState State = QuestToastState::Accepted;
        std::string QuestKey;  // empty for a preview
        ::NpcKey NpcKey = ::NpcKey::None;
        bool IsStepReminder = false;
    };

    template <class Signal, class Handler>
    void Listen(Handler handler) {
        _signals->Get<ISubscriber<Signal>>().Subscribe(*this, std::move(handler));
    }
    void ListenToSignals();
    void HandleQuestListChanged(const std::vector<QuestEntry>& quests);
    void HandleDialogueStarted(NpcKey npcKey);
    void HandleDialogueEnded();
    const QuestEntry* FindQuest(const std::string& questKey) const;

    void RefreshQuestButton();
    void HandleButtonClicked();
    void OpenModal();
    void CloseModal();
    void TravelToGiver(const QuestItemData& item);

    // QuestUIController.Toasts.cpp
    void HandleQuestAccepted(const QuestDefinition& definition);
    void ShowToast(const QuestDefinition& definition, QuestToastState state);
    void ShowPreviewToast(NpcKey npcKey, QuestToastState state);
    void QueueQuestReminder(const std::string& questKey, bool isStepReminder);
    bool TryQueueReminder(const QuestEntry& quest, bool isStepReminder);
    std::optional<std::string> FirstLineOf(const std::vector<std::string>& lineIds) const;
    void QueueToast(std::string text, QuestToastState state, NpcKey npcKey, std::string questKey, bool isStepReminder);
    Task<> RunToastsAsync();
    Task<> PresentToastAsync(PendingToast toast);
    bool MayShowToast() const;
    bool IsStale(const PendingToast& toast) const;
    void PublishToastShowing();
    void HandleToastClicked();
    Task<> RemindOnSceneEntryAsync();
    void TrySceneReminder(const std::string& questKey);

    Ref<QuestButtonView> _buttonView;
    Ref<QuestModalView> _modalView;
    Ref<QuestToastView> _toastView;
    Asset<Template> _questTapSceneChangeTransition;
    Asset<SfxAsset> _buttonSfx, _itemSfx, _questCompletedSfx;

    ISceneCompositionManager* _scenes = nullptr;
    IDialogueLineLookup* _lines = nullptr;
    INpcDisplayNames* _displayNames = nullptr;
    IRewardPresentationDirector* _director = nullptr;
    IPostDialogueGate* _dialogueGate = nullptr;
    ISfxManager* _sfx = nullptr;
    IKivoWorldTrackingCoordinator* _tracking = nullptr;
    const NpcRegistry* _npcRegistry = nullptr;
    IQuestDestinationResolver* _destinations = nullptr;
    IQuestNavigator* _navigator = nullptr;
    IReadingPlacementManager* _readings = nullptr;
    IUiVisibilityCoordinator* _visibility = nullptr;
    IUiPointer* _pointer = nullptr;
    IPublisher<QuestToastShowingSignal>* _toastShowing = nullptr;
    IPublisher<QuestReminderToastRequestedSignal>* _reminderRequests = nullptr;
    Scope* _signals = nullptr;

    std::vector<QuestEntry> _quests;
    bool _hasQuests = false, _modalOpen = false, _dialogueActive = false;
    std::shared_ptr<IUiPointerAnchor> _questButtonAnchor;

    std::deque<PendingToast> _pendingToasts;
    std::optional<PendingToast> _presentedToast;
    bool _isShowingToast = false;  // the runner is at work
    bool _toastViewShowing = false, _publishedToastShowing = false;
    std::set<std::string> _completionRequestedQuestKeys;
    // Their reminders follow when the conversation has ended.
    std::set<std::string> _retryToastQuestKeys;
    std::vector<std::string> _waitingQuestKeys;
    // Quests that were at their gathering step when this place was entered, until they have had their reminder.
    std::set<std::string> _reminderCandidates;
    SceneId _reminderSceneId = SceneId::None;

public:
    using Serialised =
        Members<QuestUIController, &QuestUIController::_buttonView, &QuestUIController::_modalView,
                &QuestUIController::_toastView, &QuestUIController::_questTapSceneChangeTransition,
                &QuestUIController::_buttonSfx, &QuestUIController::_itemSfx, &QuestUIController::_questCompletedSfx>;
};
