/*
 * Declares the session that other tutorial services consult for the current flow, step and
 * capabilities. Its state is a flow pointer, a few flags and a journal store for the step;
 * questions are answered from these and from the loaded content. Listeners learn of movement
 * through Changed and then ask again.
 */
#pragma once
#include "Dialogue/DialogueSignals.h"
#include "Dialogue/PostDialogueSignals.h"
#include "Injection/EntryPoints.h"
#include "Inventory/InventorySignals.h"
#include "Journal/JournalStore.h"
#include "Messaging/MessageChannel.h"
#include "Onboarding/IOnboardingSession.h"
#include "Quest/QuestSignals.h"

class IDailyContentLoader;
class IJournalManager;
class IKivoWorldTrackingCoordinator;
class OnboardingDebugSettings;
struct OnboardingStepDefinition;

struct OnboardingJournalKeys {
    // Scripts read the journal under this key, so it has to change together with them.
    static constexpr const char* StepKey = "$onboarding_step";
    inline static const JournalKeyTemplate Step = JournalKeyTemplate::Exact(StepKey);
};

// The step lives in the journal, where scripts read it. A script's command ends a step, or the completion of its quests does.
class OnboardingSession final : public IOnboardingSession, public IInitializable, public Living {
public:
    OnboardingSession(IJournalManager& journal, IDailyContentLoader& content, const OnboardingDebugSettings& debug,
                      IKivoWorldTrackingCoordinator& tracking, ISubscriber<CompleteOnboardingStepDialogueSignal>& completeStep,
                      ISubscriber<QuestAcceptedSignal>& questAccepted, ISubscriber<QuestCompletedSignal>& questCompleted,
                      ISubscriber<ItemGrantedSignal>& itemGranted, ISubscriber<PostDialogueQuestListChangedSignal>& questList);
    // Has to run before the session can become active, as the constructor only sets the local flow
    // and subscribes.
    void Initialize() override;

    bool IsActive() const override { return _isActive; }
    // A refresh may replace the flow and let the old one go, so fetch it anew instead of keeping
    // the reference.
    const OnboardingFlowDefinition& Flow() const override { return *_flow; }
    std::string StepKey() const override;
    bool Has(OnboardingCapability capability) const override;
    bool KivoHasSomethingToSay() const override;
    bool StartsKivoDialogueAutomatically() const override;
    bool IsQuestCompleted(const std::string& questKey) const override { return StateOf(questKey) == QuestState::Completed; }
    bool IsQuestServed(const std::string& questKey) const override;
    void CompleteStep(const std::string& key) override;
    void RestoreServerStep(const std::string& key) override;

private:
    void Refresh();
    void Enter();
    // True only if an active session moved forward; CompleteStep relies on this to track a
    // checkpoint once.
    bool SetStep(const std::string& key);
    void AdvanceIfQuestsDone();

    std::string StoredStep() const;
    const OnboardingStepDefinition& CurrentStep() const;
    QuestState StateOf(const std::string& questKey) const;
    bool AreServedQuestsCompleted(const OnboardingStepDefinition& step) const;

    void TrackCheckpoint(int index, const std::string& name);
    void TrackQuest(const std::string& questKey, bool isAccept);
    void TrackItem(const std::string& itemKey);

    JournalStore<JournalText> _stepStore{"onboarding_step", OnboardingJournalKeys::Step};
    const IJournalManager& _journal;
    IDailyContentLoader& _content;
    const OnboardingDebugSettings& _debug;
    IKivoWorldTrackingCoordinator& _tracking;
    // Set in the constructor, so it is not null before the content comes. Sharing ownership keeps
    // a flow alive even if the content that brought it is replaced.
    std::shared_ptr<const OnboardingFlowDefinition> _flow;
    // The last two are raised once and not lowered again; together they keep the entry checkpoint
    // from being repeated or sent for a learner who already has a step on the server.
    bool _isActive = false, _serverHasStep = false, _didTrackEntry = false;
};
