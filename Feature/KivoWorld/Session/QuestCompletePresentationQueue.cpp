/*
 * Turns a completed session into one celebration in the overworld. A completion event, or one
 * already pending at the start, schedules PresentAsync, which waits its turn in the rewards'
 * prompt queue, travels to the overworld if needed and then hands over to the registered
 * presenter. The completion is consumed just before presenting, so until then it stays pending in
 * the session progress.
 */
#include "Session/QuestCompletePresentationQueue.h"

#include "Dialogue/IPostDialogueGate.h"
#include "MiniGame/IMiniGameSessionManager.h"
#include "Onboarding/IOnboardingSession.h"
#include "Session/ISessionProgress.h"
#include "Tasks/Finally.h"
#include "WorldLevel/IWorldLevelIncreasedPresentationQueue.h"

QuestCompletePresentationQueue::QuestCompletePresentationQueue(
    ISessionProgress& progress, IOnboardingSession& onboarding, ISceneCompositionManager& scenes, IPostDialogueGate& dialogueGate,
    const IMiniGameSessionManager& miniGames, IWorldLevelIncreasedPresentationQueue& rewards,
    const Asset<Template>& travelTransition, ISubscriber<EndSessionDialogueSignal>& endSession,
    ISubscriber<QuestToastShowingSignal>& toastShowing, const CancelSource& activity)
    : _progress(progress),
      _onboarding(onboarding),
      _scenes(scenes),
      _dialogueGate(dialogueGate),
      _miniGames(miniGames),
      _rewards(rewards),
      _travelTransition(travelTransition),
      _lifetime({activity.Token(), Ended()}) {
    // The request comes back through CompletionReady, so a script's ending takes the same path as
    // finished tasks.
    endSession.Subscribe(*this, [this](const auto&) { _progress.RequestCompletion(); });
    toastShowing.Subscribe(*this, [this](const auto& toast) { _toastShowing = toast.IsShowing; });
}

void QuestCompletePresentationQueue::Start() {
    _progress.CompletionReady().Subscribe(*this, [this] { TryCompleteSession(); });
    // Catches a completion that became pending before the subscription above, whose event was
    // missed.
    TryCompleteSession();
}

void QuestCompletePresentationQueue::Unregister(const ISessionCompletionPresenter& presenter) {
    // A presenter that was replaced may unregister late, and must not remove its successor.
    if (_presenter.Lock().get() == &presenter) _presenter = nullptr;
}

void QuestCompletePresentationQueue::Preview() {
    if (!_scheduled && _scenes.CurrentSceneId() == SceneId::Overworld) PresentAsync(true).Forget();
}

// While onboarding is active, finished tasks are consumed without a celebration, so they can't
// trigger one once it ends.
void QuestCompletePresentationQueue::TryCompleteSession() {
    // The first visit ends only when its script says so.
    if (IsOnboarding() && !_progress.IsCompletionRequested())
        _progress.TryConsumeQuestCompletion();
    else if (!_scheduled && _progress.IsCompletionPending())
        PresentAsync(false).Forget();
}

bool QuestCompletePresentationQueue::IsOnboarding() const { return _onboarding.IsActive(); }

bool QuestCompletePresentationQueue::IsReady() const {
    return !_dialogueGate.IsDialogueGateActive() && !_miniGames.IsSessionActive() && !_scenes.IsTransitioning() && !_toastShowing;
}

Task<> QuestCompletePresentationQueue::PresentAsync(bool preview) {
    _scheduled = true;
    const CancelSource linked({_lifetime, _rewards.PresentationToken()});
    const Finally done([&] {
        // Must be cleared first, since TryCompleteSession does nothing while a celebration is
        // scheduled.
        _scheduled = false;
        if (preview && !linked.IsCancelled()) TryCompleteSession();  // one may have come meanwhile
    });
    co_await AtPhase(Phase::EndOfFrame, linked);  // the toast and the rewards of the same quest are queued by then
    co_await _rewards.PresentPromptAsync([this] { return IsReady(); },
                                         [this, preview](CancelToken token) { return PresentInOverworldAsync(token, preview); },
                                         false, linked);
}

Task<> QuestCompletePresentationQueue::PresentInOverworldAsync(CancelToken token, bool preview) {
    // The wait for the prompt's turn can be long, and the completion may have been withdrawn by
    // then, for instance by a quest list with a new open task.
    if (!preview && !_progress.IsCompletionPending()) co_return;
    // Travel runs under the lifetime and not the prompt's token, so cancelling the prompt alone
    // doesn't break it off halfway.
    if (_scenes.CurrentSceneId() != SceneId::Overworld)
        co_await _scenes.LoadAsync(SceneId::Overworld, _travelTransition, false, _lifetime);
    // Checked again because the travel took time, and the presenter may register only after the
    // scene has loaded.
    co_await WaitUntil([this] { return IsReady() && _presenter; }, token);
    if (preview || TakeCompletion()) co_await _presenter->PresentAsync(token, preview);
}

bool QuestCompletePresentationQueue::TakeCompletion() {
    // Read before consuming, which clears the request too. With a request and open tasks the two
    // values are true and false, and the celebration still plays.
    const bool wasRequested = _progress.IsCompletionRequested();
    const bool areTasksDone = _progress.TryConsumeQuestCompletion();
    return wasRequested || (areTasksDone && !IsOnboarding());
}
