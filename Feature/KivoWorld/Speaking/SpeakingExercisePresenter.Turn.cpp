// The learner's turn: a tap starts the recording, a second one submits it, and the answer is awaited. An answer ends the turn
// whenever it comes, even if the learner had been given the microphone back meanwhile.
#include "Speaking/SpeakingExercisePresenter.h"

#include "Foundation/KivoWorldLog.h"
#include "Speaking/ISpeakingExerciseView.h"
#include "Tasks/Deadline.h"
#include "Tracking/IKivoWorldTrackingCoordinator.h"

#include <fmt/format.h>

namespace {

Task<> UntilVoiceIs(bool isPlaying, std::shared_ptr<ISpeakingDialogueLineView> line, CancelToken token) {
    co_await WaitUntil([line, isPlaying] { return line->IsVoicePlaying() == isPlaying; }, token);
}

// Gives the value of whichever task ends first, or throws its failure. The losers run on: stopping
// them is up to the caller. The wrappers keep the order of the tasks, so the index from WhenAny
// fits both lists.
template <class T>
Task<T> FirstOf(std::vector<Task<T>> tasks) {
    std::vector<Task<>> ends;
    // Taking the closure by value copies the captured task into the coroutine's frame; a plain
    // lambda's capture would be gone once this statement ends.
    for (const auto& task : tasks) ends.push_back([task](this auto) -> Task<> { co_await task; }());
    co_return co_await tasks[co_await WhenAny(std::move(ends))];
}

}  // namespace

// Races the ways in which a turn can end, then cancels the losers through the shared turn source.
// Being linked to Termination, that source also ends the turn when the conversation is lost.
Task<SpeakingExercisePresenter::TurnOutcome> SpeakingExercisePresenter::RunPlayerTurnAsync(ExerciseRef exercise) {
    CancelSource turn({exercise->Termination.Token()});
    // A fresh completion, so that the click that ended an earlier turn doesn't end this one too.
    exercise->ReplayRequested = {};
    std::vector<Task<TurnOutcome>> ends{AnswerAsync(exercise, turn), ReplayAsync(exercise, turn), DeclineAsync(exercise, turn)};
    // An answer that is already waiting ends the turn without another prompt or recording.
    if (!ends[0].IsDone()) ends.push_back(SpeakAsync(exercise, turn));
    const TurnOutcome outcome = co_await FirstOf(std::move(ends));

    turn.Cancel();
    // A replay leaves a submitted recording in flight: the next turn finds Submission set and goes
    // on waiting for it. A replay during the recording itself falls through, and the recording is
    // dropped.
    if (exercise->Submission && std::holds_alternative<Repeat>(outcome)) co_return outcome;
    if (std::exchange(exercise->IsRecording, false)) exercise->Conversation->CancelRecording();
    exercise->Submission.reset();
    exercise->SubmissionEnd.Cancel();
    co_return outcome;
}

Task<SpeakingExercisePresenter::TurnOutcome> SpeakingExercisePresenter::AnswerAsync(ExerciseRef exercise, CancelToken token) {
    co_return co_await exercise->Conversation->AnswerAsync(token);
}

Task<SpeakingExercisePresenter::TurnOutcome> SpeakingExercisePresenter::ReplayAsync(ExerciseRef exercise, CancelToken token) {
    co_await exercise->ReplayRequested.Result().Until(token);
    co_return Repeat{};
}

// Unlike ReplayRequested, this completion isn't renewed for each turn, so a wish to decline that
// comes while a reply plays still counts in the next turn.
Task<SpeakingExercisePresenter::TurnOutcome> SpeakingExercisePresenter::DeclineAsync(ExerciseRef exercise, CancelToken token) {
    co_await exercise->SpeakingDeclined.Result().Until(token);
    co_return Decline{};
}

// Ends only when nothing comes of it.
Task<SpeakingExercisePresenter::TurnOutcome> SpeakingExercisePresenter::SpeakAsync(ExerciseRef exercise, CancelToken token) {
    if (!exercise->Submission) {
        _trackingCoordinator.TrackSpeakingPrompt(exercise->DialogueRun);
        // The view gives up its wait when the world ends, just before the conversation is cancelled.
        if (!co_await Quietly(WaitForMicTapWhileNpcSilentAsync(exercise, token))) {
            // One frame gives that cancellation time to arrive and end the turn by throwing. A
            // Failure would make RunMultiTurnAsync begin another turn.
            co_await NextFrame(token);
            co_return Failure{};
        }
        co_await RecordAsync(exercise, token);
        // Linked to Termination and not to this turn's token, so that the submission can outlive a
        // turn that a replay ends.
        exercise->SubmissionEnd = CancelSource({exercise->Termination.Token()});
        const auto submission = SubmitAsync(exercise, exercise->SubmissionEnd);
        // By then RunPlayerTurnAsync may have cleared Submission; storing the old one would make
        // the next turn wait for it instead of recording.
        token.ThrowIfCancelled();  // answered at once
        exercise->Submission = submission;
    }
    exercise->View->SetState(SpeakingMicState::Processing);
    co_return co_await exercise->Submission->Until(token);
}

// The line before the exercise may still be spoken, and the learner may play it again.
Task<> SpeakingExercisePresenter::WaitForMicTapWhileNpcSilentAsync(ExerciseRef exercise, CancelToken token) {
    while (true) {
        if (exercise->Line->IsVoicePlaying()) {
            exercise->View->SetState(SpeakingMicState::Disabled);
            co_await UntilVoiceIs(false, exercise->Line, token);
        }
        exercise->View->SetState(SpeakingMicState::Idle);

        CancelSource race({token});
        // Index 0 is the tap, 1 the voice starting again, which sends the loop back to disable the
        // button. No index means that the wait was cancelled.
        const auto first =
            co_await Quietly(WhenAny({exercise->View->WaitForMicTapAsync(race), UntilVoiceIs(true, exercise->Line, race)}));
        race.Cancel();
        if (!first) throw Cancelled();
        if (first == 0) co_return;
    }
}

Task<> SpeakingExercisePresenter::RecordAsync(ExerciseRef exercise, CancelToken token) {
    const CancelSource captureFailed;
    // Subscribed before StartRecording, since the capture may fail within that call. The copied
    // source shares its state with captureFailed, which is how the check after the call sees it.
    auto failures =
        exercise->Conversation->OnCaptureFailed().Subscribe(*this, [source = captureFailed] mutable { source.Cancel(); });

    exercise->Line->DisableReplay();
    exercise->IsRecording = true;
    exercise->Conversation->StartRecording(exercise->ContextualStrings);
    if (!captureFailed.IsCancelled()) exercise->View->SetState(SpeakingMicState::Recording);
    _trackingCoordinator.TrackSpeakingRecording(exercise->DialogueRun);
    KivoWorldLog.Info("SpeakingExercisePresenter: recording started on node '" + exercise->Node.NodeName + "'");

    const CancelSource interrupted({token, captureFailed});
    const Deadline limit(exercise->Conversation->MaxRecordingDuration(), Clock::Real, interrupted);
    // True only after a tap. The time limit and a failed capture return normally too, so that
    // SubmitAsync still runs and learns the result; only the turn's own end throws.
    const bool wasEnded = co_await Quietly(WaitForEndOfRecordingAsync(exercise, limit));
    failures.Dispose();
    token.ThrowIfCancelled();
    if (!wasEnded && !captureFailed.IsCancelled()) KivoWorldLog.Log("SpeakingExercisePresenter: max recording duration reached");
}

// Holds back a tap that comes too early. If the minimum were 1 s, a tap after 0.4 s would end the
// recording 0.6 s later.
Task<> SpeakingExercisePresenter::WaitForEndOfRecordingAsync(ExerciseRef exercise, CancelToken token) {
    const double earliestEnd = _clocks.Real() + MinimumRecordingSeconds;
    co_await exercise->View->WaitForMicTapAsync(token);
    if (const double remaining = earliestEnd - _clocks.Real(); remaining > 0) co_await Delay(remaining, token, Clock::Real);
}

// Returns only when no answer is to be expected. A real answer arrives through AnswerAsync, which
// wins the race and has this cancelled.
Task<SpeakingExercisePresenter::TurnOutcome> SpeakingExercisePresenter::SubmitAsync(ExerciseRef exercise, CancelToken token) {
    const std::string turnOnNode = "SpeakingExercisePresenter: turn on node '" + exercise->Node.NodeName + "'";
    KivoWorldLog.Info(turnOnNode + " submitted; awaiting reply");

    // One deadline covers both stopping the recording and waiting for the answer.
    const Deadline deadline(TurnResponseTimeoutSeconds, Clock::Game, token);
    const auto turn = co_await Quietly(exercise->Conversation->StopAndAdvanceAsync(deadline));
    exercise->IsRecording = false;
    if (turn == SpokenTurn::Silence) co_return Silence{};
    if (turn == SpokenTurn::CaptureFailed) co_return NoMicrophone{};
    co_await UntilCancelled(deadline);
    // The wait ends on time-out or on cancellation, and only the former is a Failure that lets the
    // learner try again.
    if (!deadline.HasPassed()) throw Cancelled();
    KivoWorldLog.Warning(fmt::format("{} timed out after {}s with no reply; returning the mic to idle so the player can retry",
                                     turnOnNode, TurnResponseTimeoutSeconds));
    co_return Failure{};
}
