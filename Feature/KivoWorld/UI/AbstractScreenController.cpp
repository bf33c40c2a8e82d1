/*
 * Shows the runs of a screen one at a time, in the order of their requests. Open adds a turn and
 * starts TakeTurnAsync, which waits for the front place and a free gate; ShowAsync then publishes
 * the start, awaits the run and publishes how it ended. Cancelling a turn doesn't take it off the
 * list: it leaves when its own coroutine ends.
 */
#include "UI/AbstractScreenController.h"

#include "Foundation/TaskFailures.h"
#include "Tasks/Finally.h"

void AbstractScreenController::Construct(CancelSource& activity, const IPostDialogueGate& gate,
                                         ISubscriber<DialogueCancelRequestedSignal>& cancelRequested,
                                         ISubscriber<NarrelProjectRegistryChangedSignal>& projectsChanged,
                                         IPublisher<DialogueStartedSignal>& started,
                                         IPublisher<DialogueCompletedSignal>& completed,
                                         IPublisher<DialogueCanceledSignal>& canceled) {
    _activity = activity;
    _gate = &gate;
    _started = &started;
    _completed = &completed;
    _canceled = &canceled;
    cancelRequested.Subscribe(*this, [this](const auto& signal) { HandleCancelRequested(signal.NpcKey); });
    projectsChanged.Subscribe(*this, [this](const auto&) { Close(); });
}

void AbstractScreenController::Open(ScreenRun run) {
    // Before the new turn is added, or AreDropped would cancel that one too.
    Close();
    _turns.push_back(std::make_shared<Turn>(std::move(run), CancelSource({_activity, Ended()})));
    TakeTurnAsync(_turns.back()).Forget();
}

void AbstractScreenController::Close() {
    // Goes through a copy, since a cancelled run may end at once and erase its turn from the list.
    for (const auto& turn : std::vector(_turns))
        if (turn == _shown || _waiting == Waiting::AreDropped) turn->Cancellation.Cancel();
}

void AbstractScreenController::HandleCancelRequested(NpcKey npcKey) {
    if (npcKey == NpcKey::None) return Close();
    for (const auto& turn : std::vector(_turns))
        if (turn->Run.NpcKey == npcKey) turn->Cancellation.Cancel();
}

// Nothing opens inside the call that asked for it: that may be a tap, or the end of another screen of which not everybody has
// heard yet.
Task<> AbstractScreenController::TakeTurnAsync(std::shared_ptr<Turn> turn) {
    const Finally leave([this, turn] { std::erase(_turns, turn); });
    // The turn's own cancellation doesn't end this wait. A cancelled turn still comes to the
    // front, and is then skipped below with its canceled signal.
    co_await WaitUntil([this, turn] { return _turns.front() == turn && IsFree(); }, CancelSource({_activity, Ended()}));

    const ScreenRun& run = turn->Run;
    if (!turn->Cancellation.IsCancelled() && (!run.MayOpen || run.MayOpen())) co_return co_await ShowAsync(turn);
    if (run.NpcKey != NpcKey::None) _canceled->Publish({run.NpcKey});  // somebody may wait for the end of this conversation
}

Task<> AbstractScreenController::ShowAsync(std::shared_ptr<Turn> turn) {
    const NpcKey npcKey = turn->Run.NpcKey;
    _shown = turn;
    _started->Publish({npcKey});
    // A failure is logged and goes no further, so the lines below still clear the shown turn and
    // publish its end.
    co_await LoggingFailure(turn->Run.Show(turn->Cancellation), _failureMessage);
    _shown.reset();
    if (turn->IsCompleted)
        _completed->Publish({npcKey});
    else
        _canceled->Publish({npcKey});
}
