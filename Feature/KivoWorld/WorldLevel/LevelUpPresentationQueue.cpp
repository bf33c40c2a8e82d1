/*
 * Feeds queued score changes to the reward director one at a time and arbitrates the screen
 * through a few flags. Enqueue starts a drain if none is running; the drain hands over each change
 * and waits for its run to end. The director in turn asks this object, its attention gate, before
 * it begins a stage. Prompts and attention presentations wait on the same flags, which are
 * restored on leaving even after a cancellation.
 */
#include "WorldLevel/LevelUpPresentationQueue.h"

#include "Tasks/Finally.h"
#include "WorldLevel/IRewardPresentationDirector.h"

LevelUpPresentationQueue::LevelUpPresentationQueue(IRewardPresentationDirector& rewardDirector,
                                                   ISubscriber<DialogueStartedSignal>& dialogueStarted,
                                                   ISubscriber<DialogueCompletedSignal>& dialogueCompleted,
                                                   ISubscriber<DialogueCanceledSignal>& dialogueCanceled,
                                                   const CancelSource& activity)
    : _rewardDirector(rewardDirector), _lifetime({activity.Token()}), _course({_lifetime.Token()}) {
    rewardDirector.SetAttentionGate(*this);
    dialogueStarted.Subscribe(*this, [this](const auto&) {
        // The flag goes first, so that the director finds the screen blocked when it comes to
        // repeat the interrupted stage.
        _activeDialogue = true;
        _rewardDirector.Interrupt();
    });
    dialogueCompleted.Subscribe(*this, [this](const auto&) { _activeDialogue = false; });
    dialogueCanceled.Subscribe(*this, [this](const auto&) { _activeDialogue = false; });
}

void LevelUpPresentationQueue::Dispose() {
    _pendingPresentations.clear();
    _lifetime.Cancel();
}

void LevelUpPresentationQueue::Enqueue(const PostDialogueWorldScoreChangedSignal& signal) {
    _pendingPresentations.push_back(signal);
    BeginDraining();
}

void LevelUpPresentationQueue::ResetForCourse() {
    _pendingPresentations.clear();
    // The new source is in place before the old one is cancelled, so code that resumes on the
    // cancellation already gets the new course's token.
    std::exchange(_course, CancelSource({_lifetime.Token()})).Cancel();
}

void LevelUpPresentationQueue::BeginDraining() {
    // A change that arrives during a drain is picked up by the running loop, so a second drain is
    // not needed.
    if (_isDraining || _lifetime.IsCancelled() || _pendingPresentations.empty()) return;
    _isDraining = true;
    DrainAsync().Forget();
}

Task<> LevelUpPresentationQueue::DrainAsync() {
    // Changes left behind by a run that failed or was cancelled would hold back every ordinary prompt.
    const Finally goOn([this] {
        _isDraining = false;
        BeginDraining();
    });
    co_await AtPhase(Phase::EndOfFrame, _lifetime);  // the others who hear of the same change go first
    while (!_pendingPresentations.empty()) {
        const auto signal = _pendingPresentations.front();
        // Taken off before it is run, so a change whose run fails is not tried again.
        _pendingPresentations.pop_front();
        co_await _rewardDirector.RunAsync(signal, _course);
    }
}

// A waiter resumes before the next one's condition is tested, so no two ever take the screen together.
Task<> LevelUpPresentationQueue::PresentAttentionAsync(Presentation present, CancelToken token) {
    co_await WaitUntil([this] { return !IsAttentionBlocked() && !_attentionActive; }, token);
    _attentionActive = true;
    const Finally leave([this] { _attentionActive = false; });
    co_await present(token);
}

Task<> LevelUpPresentationQueue::PresentPromptAsync(std::function<bool()> isReady, Presentation present, bool prioritize,
                                                    CancelToken token) {
    const CancelSource prompt({token, _lifetime});
    const int requests = prioritize ? 1 : 0;
    // Counted before the wait, so that no further reward stage begins while this prompt is
    // waiting.
    _priorityPromptRequests += requests;
    const Finally withdraw([this, requests] { _priorityPromptRequests -= requests; });

    co_await WaitUntil([&] { return MayPromptStart(isReady, prioritize); }, prompt);
    _promptActive = true;
    const Finally leave([this] { _promptActive = false; });
    co_await present(prompt);
}

bool LevelUpPresentationQueue::MayPromptStart(const std::function<bool()>& isReady, bool prioritize) const {
    if (_activeDialogue || _attentionActive || _promptActive || !isReady()) return false;
    // A prioritized prompt skips the request count, since its own request is in it and it would
    // wait for itself. For an ordinary one an empty queue is not enough: the last change is
    // already taken off while it is being shown, and _isDraining covers that time.
    return prioritize || (!_isDraining && _pendingPresentations.empty() && _priorityPromptRequests == 0);
}
