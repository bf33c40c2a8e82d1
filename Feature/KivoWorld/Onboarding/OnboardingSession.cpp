/*
 * Keeps track of whether the tutorial is running, which flow it follows and which step the learner
 * has reached. Loaded content or the debug settings choose the flow in Refresh, and Enter settles
 * the starting step. Script commands, finished quests and the server's stored step all move it
 * through SetStep, which only goes forward and raises Changed. The step itself is kept in the
 * journal store and is read from there each time. Checkpoints are reported along the way.
 */
#include "Onboarding/OnboardingSession.h"

#include "Content/DailyContentLoader.h"
#include "Foundation/KivoWorldLog.h"
#include "Journal/IJournalManager.h"
#include "Maths/Numbers.h"
#include "Onboarding/Flow/OnboardingFlowDefinition.h"
#include "Onboarding/Flow/OnboardingLocalFlow.h"
#include "Onboarding/OnboardingDebugSettings.h"
#include "Quest/QuestConstants.h"

#include <algorithm>

#include <fmt/format.h>

namespace {

// Used both to announce the dialogue checkpoints and to report each one, so the two stay under one
// name.
constexpr const char* TrackedFlowName = "onboarding";

}  // namespace

OnboardingSession::OnboardingSession(IJournalManager& journal, IDailyContentLoader& content, const OnboardingDebugSettings& debug,
                                     IKivoWorldTrackingCoordinator& tracking,
                                     ISubscriber<CompleteOnboardingStepDialogueSignal>& completeStep,
                                     ISubscriber<QuestAcceptedSignal>& questAccepted,
                                     ISubscriber<QuestCompletedSignal>& questCompleted,
                                     ISubscriber<ItemGrantedSignal>& itemGranted,
                                     ISubscriber<PostDialogueQuestListChangedSignal>& questList)
    : _journal(journal), _content(content), _debug(debug), _tracking(tracking), _flow(OnboardingLocalFlow::Definition()) {
    // The journal receives the address of a member, so the session must stay where it is while the
    // journal uses the store.
    journal.RegisterStore(&_stepStore);
    completeStep.Subscribe(*this, [this](const auto& signal) { CompleteStep(signal.Step); });
    questAccepted.Subscribe(*this, [this](const auto& signal) { TrackQuest(signal.Definition.QuestKey, true); });
    questCompleted.Subscribe(*this, [this](const auto& signal) { TrackQuest(signal.Definition.QuestKey, false); });
    itemGranted.Subscribe(*this, [this](const auto& signal) { TrackItem(signal.Variant.BaseKey); });
    // Finished quests advance a step on this signal; the accepted and completed signals above feed
    // the tracking alone.
    questList.Subscribe(*this, [this](const auto&) { AdvanceIfQuestsDone(); });
}

void OnboardingSession::Initialize() {
    // Subscribing comes before the first refresh, which covers content that is already loaded.
    _content.ContentLoaded().Subscribe(*this, [this] { Refresh(); });
    Refresh();
}

std::string OnboardingSession::StepKey() const {
    const auto stored = StoredStep();
    // An empty or unknown stored key reads as the first step, so callers get a key they can look
    // up in the flow.
    return _flow->Get(stored) ? stored : _flow->FirstKey();
}

bool OnboardingSession::Has(OnboardingCapability capability) const {
    const auto grants = _flow->GrantsThrough(StepKey());
    // Adding a capability that is already there changes nothing. With grants 011, asking for 010
    // gives 011 again and is true, while 100 gives 111 and is false.
    return (grants | capability) == grants;
}

bool OnboardingSession::KivoHasSomethingToSay() const {
    const auto& step = CurrentStep();
    if (!_isActive || step.AdvancesOnQuests || !_flow->StepAfter(step.Key)) return false;
    const auto isServed = [this](const std::string& quest) { return IsQuestServed(quest); };
    // A step with quests needs at least one served, and every served one completed. If A is served
    // and done, B is not served and C is served but open, Kivo waits for C alone.
    return (step.QuestKeys.empty() || std::ranges::any_of(step.QuestKeys, isServed)) && AreServedQuestsCompleted(step);
}

bool OnboardingSession::StartsKivoDialogueAutomatically() const {
    return KivoHasSomethingToSay() && CurrentStep().StartsDialogueAutomatically;
}

bool OnboardingSession::IsQuestServed(const std::string& questKey) const {
    const auto* content = _content.LoadedContent();
    // Until content is loaded every quest counts as served, so that an open quest is not skipped
    // merely because the selection is unknown.
    return !content || std::ranges::count(content->SelectedQuests, questKey, &QuestMetadata::QuestKey) > 0;
}

void OnboardingSession::CompleteStep(const std::string& key) {
    if (!_flow->Get(key))
        return KivoWorldLog.Error(
            fmt::format("<<complete_onboarding_step {}>> names no step; expected one of {}", key, _flow->ExpectedKeys()));
    // The last step has no successor and stays. Completing a step that lies behind the current one
    // changes nothing and tracks nothing, because SetStep refuses a step already reached.
    if (const auto next = _flow->StepAfter(key); next && SetStep(*next)) TrackCheckpoint(_flow->CheckpointIndex(*next), *next);
}

void OnboardingSession::RestoreServerStep(const std::string& key) {
    // An empty key means the server holds no step, so the entry checkpoint may still be tracked.
    if (key.empty()) return;
    _serverHasStep = true;
    // While active, the key goes through SetStep: an unknown one is rejected, and one behind the
    // local step does not take progress back.
    if (_isActive)
        SetStep(key);
    else
        _stepStore.SetValue(OnboardingJournalKeys::StepKey, key);  // the flow that may know it comes with the content
}

void OnboardingSession::Refresh() {
    const auto* content = _content.LoadedContent();
    const bool isActive = _debug.ForceOnboarding() || _content.HasOnboardingContent();
    const bool usesContent = !_debug.ForceOnboarding() && content && content->OnboardingFlow;
    const auto flow = usesContent ? content->OnboardingFlow : OnboardingLocalFlow::Definition();
    // Flows are compared by pointer, so a newly loaded definition counts as a change even if its
    // contents are equal.
    if (isActive == _isActive && flow == _flow) return;

    // Both are set before Enter and Changed, since the step lookups and the listeners read them.
    _isActive = isActive;
    _flow = flow;
    _tracking.SetDialogueCheckpoints(TrackedFlowName, flow->Version(),
                                     isActive ? flow->DialogueCheckpoints() : OnboardingFlowDefinition::Checkpoints());
    if (isActive) Enter();
    Changed.Raise();
    // Quests may have been completed before the flow was known; without this the step would wait
    // for the next quest list signal.
    AdvanceIfQuestsDone();
}

void OnboardingSession::Enter() {
    const auto stored = StoredStep();
    const auto& first = _flow->FirstKey();
    if (!stored.empty() && !_flow->Get(stored))
        KivoWorldLog.Error(fmt::format(
            "$onboarding_step holds '{}', which names no step in the flow; restarting the tutorial at {}", stored, first));
    // Writes the resolved key back, so that scripts reading the journal find a real step and not
    // an empty or unknown one.
    _stepStore.SetValue(OnboardingJournalKeys::StepKey, StepKey());

    // The exchange comes last, so the flag is raised only when the entry is really tracked, and a
    // later refresh does not track it again.
    if (!_serverHasStep && StepKey() == first && !std::exchange(_didTrackEntry, true))
        TrackCheckpoint(_flow->CheckpointIndex(first), first);
    if (!_debug.StartStep().empty()) SetStep(_debug.StartStep());
}

// An inactive session writes the journal too, but reports no change.
bool OnboardingSession::SetStep(const std::string& key) {
    if (!_flow->Get(key)) {
        KivoWorldLog.Error(fmt::format("'{}' names no onboarding step; expected one of {}", key, _flow->ExpectedKeys()));
        return false;
    }
    // Covers the current step as well as earlier ones: progress never runs backwards, and setting
    // the same step twice raises no second change.
    if (_flow->HasReached(StepKey(), key)) return false;
    _stepStore.SetValue(OnboardingJournalKeys::StepKey, key);
    if (!_isActive) return false;
    Changed.Raise();
    return true;
}

void OnboardingSession::AdvanceIfQuestsDone() {
    if (_isActive && CurrentStep().AdvancesOnQuests && AreServedQuestsCompleted(CurrentStep())) CompleteStep(StepKey());
}

std::string OnboardingSession::StoredStep() const {
    JournalText step;
    // A missing entry and an empty value both become an empty string, which StepKey turns into the
    // first step.
    return _stepStore.TryGetValue(OnboardingJournalKeys::StepKey, step) ? step.value_or("") : "";
}

const OnboardingStepDefinition& OnboardingSession::CurrentStep() const { return *_flow->Get(StepKey()); }

QuestState OnboardingSession::StateOf(const std::string& questKey) const {
    float state = 0;
    // The journal stores the state as a number; a quest without an entry counts as None.
    return _journal.TryGetNumber(QuestJournalKeys::State.For(questKey), state) ? static_cast<QuestState>(ToWhole(state))
                                                                               : QuestState::None;
}

bool OnboardingSession::AreServedQuestsCompleted(const OnboardingStepDefinition& step) const {
    // Quests that are not served count as done, and a step without quests is complete from the
    // start.
    return std::ranges::all_of(step.QuestKeys,
                               [this](const std::string& quest) { return !IsQuestServed(quest) || IsQuestCompleted(quest); });
}

void OnboardingSession::TrackCheckpoint(int index, const std::string& name) {
    _tracking.TrackCheckpoint(TrackedFlowName, _flow->Version(), index, name);
}

// A step's quests can be done in any order, so their checkpoints are numbered as they come.
void OnboardingSession::TrackQuest(const std::string& questKey, bool isAccept) {
    const auto& steps = _flow->Steps();
    const auto step =
        std::ranges::find_if(steps, [&](const auto& one) { return std::ranges::count(one.QuestKeys, questKey) > 0; });
    if (!_isActive || step == steps.end()) return;
    int earlier = 0;
    // Each other quest adds the checkpoints it has already used: two if completed, for accept and
    // complete, and one if accepted. With one completed and one accepted, three came earlier.
    for (const auto& other : step->QuestKeys)
        if (other != questKey) earlier += IsQuestCompleted(other) ? 2 : int(StateOf(other) == QuestState::Accepted);
    TrackCheckpoint(_flow->QuestCheckpointIndex(int(step - steps.begin()), earlier, isAccept),
                    (isAccept ? "accept_" : "complete_") + questKey);
}

void OnboardingSession::TrackItem(const std::string& itemKey) {
    // Items that the flow does not list have no checkpoint and are passed over.
    const auto found = _flow->ItemCheckpoints().find(itemKey);
    if (_isActive && found != _flow->ItemCheckpoints().end()) TrackCheckpoint(found->second.Index, found->second.Name);
}
