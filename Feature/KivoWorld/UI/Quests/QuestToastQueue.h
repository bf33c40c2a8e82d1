#pragma once
#include "Audio/ISfxManager.h"
#include "Dialogue/ConversationSignals.h"
#include "Dialogue/IPostDialogueGate.h"
#include "Messaging/MessageChannel.h"
#include "Quest/Navigation/IQuestDestinationResolver.h"
#include "Quest/Navigation/IQuestNavigator.h"
#include "Tracking/IKivoWorldTrackingCoordinator.h"
#include "UI/Hud/OpenList.h"
#include "UI/Quests/QuestToastView.h"

#include <deque>

struct QuestToast {
    std::string Text;
    std::shared_ptr<const Texture> Icon;
    QuestToastState State = QuestToastState::Accepted;
    ::NpcKey NpcKey = ::NpcKey::None;
    std::string QuestKey{};           // empty for a preview
    std::function<bool()> IsStale{};  // asked when its turn has come
};

// Shows toasts one after the other, whenever no conversation and no list is open. A tap on one takes the learner to where its
// quest goes on.
class QuestToastQueue final : public Component {
public:
    void Construct(const IPostDialogueGate& dialogueGate, OpenList& openList, ISfxManager& sfx,
                   IKivoWorldTrackingCoordinator& tracking, IRewardPresentationDirector& director,
                   IQuestDestinationResolver& destinations, IQuestNavigator& navigator,
                   IPublisher<QuestToastShowingSignal>& showing, ISubscriber<DialogueStartedSignal>& dialogueStarted,
                   ISubscriber<MenuOpenedSignal>& menuOpened);

    // A reminder that is shown or waits already isn't added again.
    void Add(QuestToast toast);
    // The reward stage Toast: it lets the present toast open, for two seconds at most.
    Task<> AwaitActiveToastAsync(RewardContext context, CancelToken token);

protected:
    void OnStarted() override;
    void OnDisabled() override;
    void OnDestroyed() override;

private:
    Task<> RunAsync();
    Task<> PresentAsync();
    bool MayShow() const;
    bool IsIdle() const { return !_shown && _waiting.empty(); }
    void PublishShowing();
    void HandleClicked();

    Ref<QuestToastView> _view;
    Asset<Template> _travelTransition;
    Asset<SfxAsset> _questCompletedSfx;

    const IPostDialogueGate* _dialogueGate = nullptr;
    OpenList* _openList = nullptr;
    ISfxManager* _sfx = nullptr;
    IKivoWorldTrackingCoordinator* _tracking = nullptr;
    IRewardPresentationDirector* _director = nullptr;
    IQuestDestinationResolver* _destinations = nullptr;
    IQuestNavigator* _navigator = nullptr;
    IPublisher<QuestToastShowingSignal>* _showing = nullptr;

    std::deque<QuestToast> _waiting;
    std::optional<QuestToast> _shown;
    bool _publishedShowing = false;

public:
    using Serialised = Members<QuestToastQueue, &QuestToastQueue::_view, &QuestToastQueue::_travelTransition,
                               &QuestToastQueue::_questCompletedSfx>;
};
