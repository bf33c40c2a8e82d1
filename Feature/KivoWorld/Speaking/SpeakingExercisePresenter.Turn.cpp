// The learner's turn: a tap starts the recording, a second one submits it, and the answer is awaited.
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

}  // namespace

Task<std::optional<SpeakingTurnResult>> SpeakingExercisePresenter::RunPlayerTurnAsync(ExerciseRef exercise) {
    const CancelToken token = exercise->PlayerTurn.emplace({exercise->Termination.Token()});
    _trackingCoordinator.TrackSpeakingPrompt(exercise->DialogueRun);

    std::optional<SpeakingTurnResult> turn;
    try {
        // The view may give up its wait by itself. Then nothing is recorded, which ends as a failed capture.
        const bool wasTapped = co_await Quietly(WaitForMicTapWhileNpcSilentAsync(exercise, token));
        token.ThrowIfCancelled();
        if (wasTapped)
            co_await RecordAsync(exercise, token);
        else
            co_await NextFrame(token);  // it also gives up when the world ends, just before the conversation is cancelled
        turn = co_await SubmitAsync(exercise, token);
    } catch (const Cancelled&) {
        if (exercise->Termination.IsCancelled()) throw;
        // A replay. Left running, the recording would swallow the next start and be submitted in place of the new one.
        if (exercise->IsRecording) exercise->Conversation->CancelRecording();
        turn = exercise->Conversation->RepeatRequested();
    }
    exercise->PlayerTurn.reset();
    exercise->IsRecording = false;
    co_return turn;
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
        const auto first =
            co_await Quietly(WhenAny({exercise->View->WaitForMicTapAsync(race), UntilVoiceIs(true, exercise->Line, race)}));
        race.Cancel();
        if (!first) throw Cancelled();
        if (first == 0) co_return;
    }
}

Task<> SpeakingExercisePresenter::RecordAsync(ExerciseRef exercise, CancelToken token) {
    const CancelSource captureFailed;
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
    const bool wasEnded = co_await Quietly(WaitForEndOfRecordingAsync(exercise, limit));
    failures.Dispose();
    token.ThrowIfCancelled();
    if (!wasEnded && !captureFailed.IsCancelled()) KivoWorldLog.Log("SpeakingExercisePresenter: max recording duration reached");
}

Task<> SpeakingExercisePresenter::WaitForEndOfRecordingAsync(ExerciseRef exercise, CancelToken token) {
    const double earliestEnd = _clocks.Real() + MinimumRecordingSeconds;
    co_await exercise->View->WaitForMicTapAsync(token);
    if (const double remaining = earliestEnd - _clocks.Real(); remaining > 0) co_await Delay(remaining, token, Clock::Real);
}

Task<std::optional<SpeakingTurnResult>> SpeakingExercisePresenter::SubmitAsync(ExerciseRef exercise, CancelToken token) {
    const std::string turnOnNode = "SpeakingExercisePresenter: turn on node '" + exercise->Node.NodeName + "'";
    exercise->View->SetState(SpeakingMicState::Processing);
    KivoWorldLog.Info(turnOnNode + " submitted; awaiting reply");

    // The deadline stops the submission too: one that went on could end the session with a late conclusion, unnoticed.
    const Deadline deadline(TurnResponseTimeoutSeconds, Clock::Game, token);
    const auto turn = co_await Quietly(exercise->Conversation->StopAndAdvanceAsync(deadline));
    if (turn) co_return turn;
    if (token.IsCancelled() || !deadline.HasPassed()) throw Cancelled();
    KivoWorldLog.Warning(fmt::format("{} timed out after {}s with no reply; returning the mic to idle so the player can retry",
                                     turnOnNode, TurnResponseTimeoutSeconds));
    co_return std::nullopt;
}
