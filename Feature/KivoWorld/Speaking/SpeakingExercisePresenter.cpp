/*
 * Plays a dialogue node as a spoken exchange and returns the option to go on with. RunAsync
 * gathers the views, options and hints in one shared Exercise, takes the conversation, which may
 * have been opened ahead of time, and loops over turns until an answer concludes, the learner
 * declines or something throws. Events of the conversation and the views reach that loop through
 * the completions and cancel sources of the Exercise. The presenter holds one conversation at a
 * time in _conversation, and CleanUp closes it however the loop ends.
 */
#include "Speaking/SpeakingExercisePresenter.h"

#include "Audio/ISfxManager.h"
#include "Audio/Voices/ITtsService.h"
#include "Common/Errors.h"
#include "Foundation/Extensions.h"
#include "Foundation/KivoWorldLog.h"
#include "Logging/Failure.h"
#include "Npc/NpcDisplayNames.h"
#include "Quest/IDialogueNodeSpeakingInfoIndex.h"
#include "Records/TextCase.h"
#include "Shop/IShopManager.h"
#include "Speaking/ISpeakingExerciseExtension.h"
#include "Speaking/ISpeakingExerciseView.h"
#include "Speaking/ISpeakingMediaView.h"
#include "Speaking/SpeakingCaptionSettings.h"
#include "Speaking/SpeakingTags.h"
#include "Speaking/SpeakingVoiceService.h"
#include "Tasks/Finally.h"
#include "Tracking/IKivoWorldTrackingCoordinator.h"

#include <fmt/format.h>
#include <unicode/regex.h>

namespace {

void LogInitializationFailure(const std::exception& error) {
    KivoWorldLog.Error("SpeakingExercisePresenter: conversation initialization failed: " + std::string(error.what()));
}

// Rethrows the failure to tell its kind: a cancellation is the plain consequence of the
// termination and only a warning, while anything else is an error of its own.
void LogTermination(const std::string& nodeName, const std::exception_ptr& failure) {
    const std::string terminated = "SpeakingExercisePresenter: conversation on node '" + nodeName + "' terminated";
    try {
        std::rethrow_exception(failure);
    } catch (const Cancelled&) { KivoWorldLog.Warning(terminated + "; ending dialogue"); } catch (...) {
        const Failure error(failure);
        KivoWorldLog.Error(fmt::format("{}, then the exercise failed with {}: {}", terminated, error.Type, error.Message));
    }
}

}  // namespace

SpeakingExercisePresenter::SpeakingExercisePresenter(
    ISpeakingVoiceService& voiceService, ITtsService& ttsService, IShopManager& shopManager,
    IDialogueNodeSpeakingInfoIndex& speakingInfoIndex, const std::vector<ISpeakingExerciseExtension*>& extensions,
    IPublisher<SpeakingExerciseStartedSignal>& started, IPublisher<SpeakingExerciseCompletedSignal>& completed,
    IPublisher<WordsSpokenSignal>& wordsSpoken, IKivoWorldTrackingCoordinator& trackingCoordinator, ISfxManager& sfxManager,
    Named<"correctAnswerSfx", Asset<SfxAsset>> correctAnswerSfx, INpcDisplayNames& npcDisplayNames,
    ISpeakingCaptionSettings& captionSettings, const Clocks& clocks)
    : _voiceService(voiceService),
      _ttsService(ttsService),
      _shopManager(shopManager),
      _speakingInfoIndex(speakingInfoIndex),
      _extensions(extensions),
      _started(started),
      _completed(completed),
      _wordsSpoken(wordsSpoken),
      _trackingCoordinator(trackingCoordinator),
      _sfxManager(sfxManager),
      _correctAnswerSfx(std::move(correctAnswerSfx.Value)),
      _npcDisplayNames(npcDisplayNames),
      _captionSettings(captionSettings),
      _clocks(clocks) {}

// Throws if the index doesn't know the node. EnsureConversationInitialized catches that and leaves
// no conversation, so the exercise ends without an option.
SpeakingConversationConfig SpeakingExercisePresenter::BuildConversationConfig(const NodeMetadata& node) const {
    const auto info = _speakingInfoIndex.TryGetForNode(node.NodeName);
    if (!info) throw InvalidOperation("Unable to retrieve speaking info for node " + node.NodeName);
    SpeakingConversationConfig config{.ResourceId = info->ResourceId,
                                      .Title = node.NodeName,
                                      .QuestType = info->QuestType.empty() ? std::nullopt : std::optional(info->QuestType),
                                      .QuestId = info->QuestKey,
                                      .Npc = LowerCase(info->NpcKey),
                                      .CefrLevel = info->CefrLevel};
    if (const auto shop = node.GetHeader("shop")) config.ShopItems = _shopManager.GetItemsForSale(*shop);
    return config;
}

void SpeakingExercisePresenter::EnsureConversationInitialized(const NodeMetadata& node, CancelToken token) {
    // The nodes aren't compared: whichever conversation is held stays until CleanupConversation
    // lets it go.
    if (_conversation) return;
    try {
        auto config = BuildConversationConfig(node);
        _conversation = &_voiceService.StartConversation(config);
        // Nobody awaits this task, so it has to deal with its failures itself. _conversation is
        // set first because the task uses it at once.
        WaitForConversationInitializedAsync(std::move(config), std::move(token)).Forget();
    } catch (const std::exception& error) {
        LogInitializationFailure(error);
        CleanupConversation();
    }
}

Task<> SpeakingExercisePresenter::WaitForConversationInitializedAsync(SpeakingConversationConfig config, CancelToken token) {
    // Numbers the openings, so that a late failure can't close a successor. If opening 1 is
    // closed, 2 begins and then 1 fails, 1 differs from _openings and the second conversation
    // stays.
    const int opening = ++_openings;
    // Drops the watch on the previous opening's token, whose cancellation would otherwise close
    // the new conversation.
    _cleanUpOnCancel.Dispose();
    try {
        co_await _conversation->InitializeConversation(std::move(config), token);
        // Watched only once the conversation is open; until then InitializeConversation has the
        // token itself.
        _cleanUpOnCancel.Watch(token, [this] { CleanupConversation(); });
    } catch (const std::exception& error) {
        LogInitializationFailure(error);
        if (opening == _openings) CleanupConversation();
    }
}

void SpeakingExercisePresenter::CleanupConversation() {
    // Clears the field before closing, so that a call made during the close, or with nothing open,
    // does nothing.
    if (auto* conversation = std::exchange(_conversation, nullptr)) conversation->CloseConversation();
}

Task<std::optional<int>> SpeakingExercisePresenter::RunAsync(Ref<ISpeakingExerciseView> view,
                                                             Ref<ISpeakingMediaView> speakingMediaView,
                                                             std::shared_ptr<ISpeakingDialogueLineView> lineView,
                                                             std::vector<DialogueOption> options, NodeMetadata node,
                                                             std::optional<std::string> prevLine, CancelToken token) {
    if (!view) {
        KivoWorldLog.Error("Speaking exercise reached on node '" + node.NodeName +
                           "' but no speaking view is wired; ending dialogue");
        co_return std::nullopt;
    }
    // Ends with the caller's token or with the presenter. Termination is linked below it, so
    // losing the conversation cancels Termination but leaves this one untouched, and the two cases
    // can be told apart afterwards.
    const CancelSource caller({token, Ended()});
    const auto exercise = std::make_shared<Exercise>(view, speakingMediaView, std::move(lineView), node,
                                                     CollectRecognitionHints(node), caller, CancelSource({caller.Token()}));
    // Unavailable options and the fallback are left out of CandidateIds, so a conclusion's index
    // counts the remaining ones only. Ids 10, 11 (fallback) and 12, all available, give {10, 12},
    // and index 1 means 12. With several fallbacks the last one counts.
    for (const DialogueOption& option : options) {
        if (!option.IsAvailable) continue;
        if (EqualAnyCase(Trimmed(option.Text), SpeakingTags::FallbackOption))
            exercise->FallbackId = option.Id;
        else
            exercise->CandidateIds.push_back(option.Id);
    }

    std::optional<int> chosen;
    std::exception_ptr failure;
    // Failures are held back until CleanUp has run, then thrown on.
    try {
        SetUp(*exercise);
        if (TakeConversation(exercise)) chosen = co_await RunMultiTurnAsync(exercise, std::move(prevLine));
    } catch (...) { failure = std::current_exception(); }

    // A failure that follows a termination is logged and dropped, so the dialogue ends with no
    // option. If the caller was cancelled too, it is rethrown.
    if (failure && exercise->IsTerminated && !caller.IsCancelled())
        LogTermination(node.NodeName, std::exchange(failure, nullptr));
    CleanUp(*exercise);
    if (failure) std::rethrow_exception(failure);
    co_return chosen;
}

std::vector<std::string> SpeakingExercisePresenter::CollectRecognitionHints(const NodeMetadata& node) const {
    // The set drops phrases that several extensions add.
    std::set<std::string> hints;
    for (auto* extension : _extensions) extension->AddRecognitionHints(node, hints);
    return {hints.begin(), hints.end()};
}

// Has to run before TakeConversation, whose handlers need DialogueRun as soon as they are
// subscribed.
void SpeakingExercisePresenter::SetUp(Exercise& exercise) {
    exercise.View->Show();
    exercise.Line->IsVoicePlaying() ? exercise.View->SetState(SpeakingMicState::Disabled) : exercise.View->ShowMicrophone();
    exercise.NpcKey = NpcHelper::GetNpcKeyFromString(exercise.Node.NpcKey.value_or(""));
    exercise.Media->Show(_captionSettings.CaptionsEnabledByDefault(), _npcDisplayNames.GetDisplayName(exercise.NpcKey));
    exercise.Media->DisableMediaButtons();

    const std::string& name = exercise.Node.NodeName;
    // Missing info is tracked as an empty record here; it becomes an error only when a new
    // conversation has to be configured.
    const auto info = _speakingInfoIndex.TryGetForNode(name).value_or(DialogueNodeSpeakingInfo());
    exercise.DialogueRun = _trackingCoordinator.TrackDialogueStart(name, info);
    _started.Publish({name});
    KivoWorldLog.Info("SpeakingExercisePresenter: starting speaking exercise on node '" + name + "'");
}

// Doesn't wait until the conversation is ready: the learner can begin to speak meanwhile.
bool SpeakingExercisePresenter::TakeConversation(const ExerciseRef& exercise) {
    if (_conversation && _conversation->IsTerminated()) {
        KivoWorldLog.Error("SpeakingExercisePresenter: conversation for node '" + exercise->Node.NodeName +
                           "' terminated before the exercise started; starting a new one");
        CleanupConversation();
    }
    EnsureConversationInitialized(exercise->Node, exercise->Token);
    // The exercise keeps its own pointer, because a failed opening clears _conversation while the
    // turns are still running.
    exercise->Conversation = _conversation;
    if (!_conversation) return false;

    // The handlers hold the exercise, and the exercise holds their subscriptions, until CleanUp
    // disposes of them.
    const auto handleTerminated = [this, exercise](const std::string& reason) {
        // Set before the cancellation, which may resume RunAsync at once, and RunAsync reads it to
        // judge the failure.
        exercise->IsTerminated = true;
        _trackingCoordinator.TrackDialogueError(exercise->DialogueRun, reason);
        exercise->Termination.Cancel();
    };
    const auto handleTranscribed = [this, exercise](const Transcription& transcription) {
        const int count = CountWords(transcription.Text.value_or(""));
        _trackingCoordinator.TrackDialogueTurn(exercise->DialogueRun, count, transcription.IsInLanguage);
        _wordsSpoken.Publish({count});
    };
    const auto handleReplay = [exercise] {
        // Before the first answer there is nothing to replay here; the line before the exercise
        // has its own replay.
        if (!exercise->DisplayedReplies.empty()) exercise->ReplayRequested.Complete();
    };
    // A recording that starts proves that the microphone works, so the notice goes.
    const auto handleRecording = [exercise] {
        if (exercise->Media) exercise->Media->SetMicrophoneMissing(false);
    };
    exercise->Subscriptions = {
        _conversation->OnTerminated().Subscribe(*this, handleTerminated),
        _conversation->OnTranscribed().Subscribe(*this, handleTranscribed),
        _conversation->OnRecordingStarted().Subscribe(*this, handleRecording),
        exercise->Media->OnReplayClicked().Subscribe(*this, handleReplay),
        exercise->Media->OnSpeakingDeclined().Subscribe(*this, [exercise] { exercise->SpeakingDeclined.Complete(); })};
    // The opening may have failed before anyone was subscribed. That termination would go unheard,
    // so the state is asked as well.
    return !_conversation->IsTerminated();
}

// Each pass is one turn. A Failure has no branch of its own: the loop simply gives the learner
// another try. A lost conversation shows up as a throw from RunPlayerTurnAsync, since the token
// tested here is only the caller's.
Task<std::optional<int>> SpeakingExercisePresenter::RunMultiTurnAsync(ExerciseRef exercise, std::optional<std::string> prevLine) {
    if (prevLine) exercise->Conversation->InjectPreviousLine(*prevLine);
    while (true) {
        exercise->Token.ThrowIfCancelled();
        const bool isFirstAnswer = exercise->DisplayedReplies.empty();
        if (isFirstAnswer) exercise->Line->EnableReplay();  // a recording that came to nothing has disabled it
        const TurnOutcome outcome = co_await RunPlayerTurnAsync(exercise);
        if (const auto* answer = std::get_if<SpeakingTurnResult>(&outcome)) {
            // The replies of a concluding answer aren't played.
            if (answer->IsConcluded) co_return Conclude(*exercise, *answer);
            if (isFirstAnswer) exercise->Line->Hide();  // until then the question stays, since the learner may have to try again
            exercise->DisplayedReplies = answer->NpcReplies;
            co_await PlayRepliesAsync(exercise, /*isReplay=*/false);
        } else if (std::holds_alternative<Repeat>(outcome)) {
            co_await PlayRepliesAsync(exercise, /*isReplay=*/true);
        } else if (std::holds_alternative<Decline>(outcome)) {
            _completed.Publish({exercise->Node.NodeName});
            // The extensions aren't asked about a declined exercise. Without a fallback this is
            // none, which ends the dialogue.
            co_return exercise->FallbackId;
        } else if (std::holds_alternative<NoMicrophone>(outcome)) {
            exercise->Media->SetMicrophoneMissing(true);
        } else if (std::holds_alternative<Silence>(outcome)) {
            KivoWorldLog.Log("SpeakingExercisePresenter: continuing turn on node '" + exercise->Node.NodeName +
                             "' produced an empty NPC reply; re-showing the microphone");
        }
    }
}

// A termination doesn't cut the character short.
Task<> SpeakingExercisePresenter::PlayRepliesAsync(ExerciseRef exercise, bool isReplay) {
    // A copy, so the loop keeps its own list while it is suspended.
    const auto replies = exercise->DisplayedReplies;
    exercise->Media->PrepareCaptions(replies, isReplay);
    exercise->Media->DisableMediaButtons();
    exercise->View->HideMicrophone();
    for (const NpcReplyRef& reply : replies) {
        // Without audio the caption is skipped as well, but the remaining replies still play.
        if (reply->TtsData.empty()) {
            KivoWorldLog.Error("No TtsData to play for parlavo conversation, skipping line");
            continue;
        }
        const auto playback = _ttsService.SpeakAsync(exercise->NpcKey, reply->TtsData, exercise->Token);
        co_await exercise->Media->ShowCaptionAsync(reply, playback, exercise->Token);
        // The view may return normally from a cancelled playback; without this check the next
        // reply would be started.
        exercise->Token.ThrowIfCancelled();
    }
    exercise->View->ShowMicrophone();
    exercise->Media->EnableMediaButtons();
}

std::optional<int> SpeakingExercisePresenter::Conclude(Exercise& exercise, const SpeakingTurnResult& turn) {
    int matchedIndex = turn.ConclusionIndex;
    // Every extension is asked even after a veto, because each may act on the conclusion.
    for (auto* extension : _extensions)
        if (!extension->OnConcluded(exercise.Node, turn)) matchedIndex = -1;

    // With candidates {10, 12}, index 1 chooses 12, while -1 or 2 takes the fallback. The signed
    // size keeps -1 from being compared as a huge number.
    exercise.HasSucceeded = matchedIndex >= 0 && matchedIndex < std::ssize(exercise.CandidateIds);
    const auto chosen = exercise.HasSucceeded ? exercise.CandidateIds[std::size_t(matchedIndex)] : exercise.FallbackId;
    if (!chosen)
        KivoWorldLog.Error("Speaking exercise on node '" + exercise.Node.NodeName +
                           "' matched no option and has no 'fail' fallback; ending dialogue");
    if (exercise.HasSucceeded) _sfxManager.Play(_correctAnswerSfx);
    // Published for the fallback too: completed doesn't mean succeeded.
    _completed.Publish({exercise.Node.NodeName});
    return chosen;
}

// The views may have gone with their scene.
void SpeakingExercisePresenter::CleanUp(Exercise& exercise) {
    // Runs when the scope is left, so the conversation is closed last, after any recording has
    // been cancelled, and also if a step below throws.
    const Finally close([this] { CleanupConversation(); });
    _trackingCoordinator.TrackDialogueEnd(exercise.DialogueRun, exercise.HasSucceeded);
    // Disposed of first, so that cancelling and closing can't call the handlers of an exercise
    // that is over.
    for (auto& subscription : exercise.Subscriptions) subscription.Dispose();
    // Also ends a submission that is still waiting, since SubmissionEnd is linked to it.
    exercise.Termination.Cancel();
    if (exercise.IsRecording) exercise.Conversation->CancelRecording();

    exercise.Line->Hide();
    if (exercise.View) exercise.View->Hide();
    if (const auto media = exercise.Media.Lock()) {
        media->Hide();
        media->ClearCc();
    }
}

int SpeakingExercisePresenter::CountWords(const std::string& text) {
    // Needs a name of its own: the matcher refers to its input without copying it, so a temporary
    // would be gone before the first find.
    const auto searched = icu::UnicodeString::fromUTF8(text);
    UErrorCode status = U_ZERO_ERROR;
    icu::RegexMatcher words(uR"([\p{L}\p{N}][\p{L}\p{M}\p{N}]*(?:['’][\p{L}\p{M}\p{N}]+)*)", searched, 0, status);
    int count = 0;
    while (words.find()) ++count;
    return count;
}
