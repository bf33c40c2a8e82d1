/*
 * Turns calls from the world into analytics events and decides whether each may go out. A session
 * goes from not started to active to ended. Quest acquisitions and checkpoints that come too early
 * wait for its start; launch, abort and scene load may precede it; other world events are dropped
 * outside it. A spoken conversation is a numbered run, and its turns, errors and end count while
 * that run is open. Words add up per run, per quest and per session.
 */
#include "Tracking/KivoWorldTrackingCoordinator.h"

#include "Camera/CameraState.h"
#include "Dialogue/DialogueMetadata.h"
#include "Lifecycle/ActivityLoadTrackingContext.h"
#include "Records/EnumNames.h"
#include "Records/TextCase.h"
#include "Tracking/TrackingService.h"

namespace {

constexpr const char* TrackedActivityId = "KivoWorldActivity";

// The text follows EnumName, so a name changed there also changes the value that analytics
// receives.
template <class Enum>
std::string ToTrackingValue(Enum value) {
    return LowerCase(EnumName(value));
}

// Lower-casing adds no underscores, so the compound name is spelled out. For a CameraState this
// overload wins over the template, as a plain function is preferred on an equal match.
std::string ToTrackingValue(CameraState state) {
    return state == CameraState::FocusedOnObject ? "focused_on_object" : LowerCase(EnumName(state));
}

// An empty text becomes an absent value, so an event doesn't claim an empty id.
std::optional<std::string> UnlessEmpty(const std::string& text) { return text.empty() ? std::nullopt : std::optional(text); }

// "color=red,size=l"
std::optional<std::string> FormatVariant(const std::map<std::string, std::string>& descriptors) {
    // The map is walked in key order, so equal descriptors give equal text whatever order they
    // were added in. No descriptors give an absent variant.
    std::string variant;
    // Each pair adds at least its "=", so the text is empty only before the first pair, which
    // therefore gets no comma.
    for (const auto& [key, value] : descriptors) variant.append(variant.empty() ? "" : ",").append(key).append("=").append(value);
    return UnlessEmpty(variant);
}

}  // namespace

void KivoWorldTrackingCoordinator::TrackLaunch() {
    // The flag is set as it is read, so the event goes out once. Session start, abort and scene
    // load call this first, which puts the launch ahead of whichever of them comes first.
    if (!std::exchange(_didTrackLaunch, true)) _service.Track(NewEvent("kivoworld_launch"));
}

void KivoWorldTrackingCoordinator::TrackSessionStart() {
    // A session starts once; one that has ended isn't reopened.
    if (_session != Session::NotStarted) return;
    TrackLaunch();
    // Must come before the queues are emptied: while the session counts as not started,
    // TrackCheckpoint would queue each checkpoint again instead of sending it.
    _session = Session::Active;
    _activeTime.Restart();
    _service.Track(NewEvent("kivoworld_session_start")
                       .WithProperty("engio_activity_id", TrackedActivityId)
                       .WithProperty("load_time_ms", _load.LoadTimeMs())
                       .WithProperty("kivoworld_load_context", _load.LoadContext()));
    // Sent directly, as TrackQuestAcquire has already noted these quests as seen and would drop
    // them.
    for (const auto& quest : std::exchange(_pendingAcquisitions, {}))
        _service.Track(QuestEvent("kivoworld_quest_acquire", quest));
    for (const auto& [flow, version, index, name] : std::exchange(_pendingCheckpoints, {}))
        TrackCheckpoint(flow, version, index, name);
}

void KivoWorldTrackingCoordinator::TrackSessionEnd() {
    if (!IsSessionActive()) return;
    // Closes a run that is still open, as unsuccessful, so that its end event comes before the
    // session's.
    TrackDialogueEnd(_run.Number, false);
    _session = Session::Ended;
    // Stopped before it is read, so both durations below describe the same span.
    _activeTime.Stop();
    _service.Track(NewEvent("kivoworld_session_end")
                       .WithProperty("engio_activity_id", TrackedActivityId)
                       .WithProperty("duration_seconds", _activeTime.Milliseconds() / 1000)
                       .WithProperty("kivoworld_active_duration_ms", _activeTime.Milliseconds())
                       .WithProperty("kivoworld_end_reason", "activity_exit")
                       .WithProperty("total_words_spoken", _sessionWords));
}

// Sends nothing; the new values count for events stamped from now on. Passing none clears a value.
void KivoWorldTrackingCoordinator::SetContentProgress(std::optional<std::int64_t> day,
                                                      std::optional<std::int64_t> sessionNumber) {
    _context.Day = day;
    _context.SessionNumber = sessionNumber;
}

// Works before the session starts too, so a failure while loading is still reported. After the end
// it is dropped.
void KivoWorldTrackingCoordinator::TrackAbort(Text reason) {
    if (_session == Session::Ended) return;
    TrackLaunch();
    _service.Track(NewEvent("kivoworld_error")
                       .WithProperty("error_type", "abort")
                       .WithProperty("failure_reason", reason == "serviceError" ? "service_error" : reason));
}

// Gives 0, and leaves a running conversation untouched, when no session is active or the dialogue
// has no id.
int KivoWorldTrackingCoordinator::TrackDialogueStart(Text dialogueId, const DialogueNodeSpeakingInfo& speakingInfo) {
    if (!IsSessionActive() || dialogueId.empty()) return 0;
    // The previous run has to be closed before _run is overwritten, as its end event reads the
    // words and steps gathered there.
    TrackDialogueEnd(_run.Number, false);
    // Replaces the whole run, so its counters start afresh. Numbers keep rising and aren't reused,
    // which lets a late call from an earlier run be told from the current one.
    _run = {.Number = ++_lastRunNumber, .DialogueId = dialogueId, .SpeakingInfo = speakingInfo};
    _dialogueTime.Restart();
    _service.Track(DialogueEvent("kivoworld_dialogue_start"));
    return _run.Number;
}

// Counts one turn of the learner. Turns of 4 words in the language, 0 words, and 5 words in
// another language leave the run with 9 words, 3 steps and 1 wrong-language step.
void KivoWorldTrackingCoordinator::TrackDialogueTurn(int dialogueRun, int wordCount, bool isInLanguage) {
    if (!IsOpen(dialogueRun) || wordCount < 0) return;
    _run.Words += wordCount;
    _sessionWords += wordCount;
    const auto& info = _run.SpeakingInfo;
    // Keyed by instance as well, so a quest that is given again starts its own count. The sum
    // outlives the run, for TrackQuestComplete to read.
    if (!info.QuestKey.empty()) _questWords[{info.QuestKey, info.QuestInstanceId}] += wordCount;
    ++_run.Steps;
    // Silence counts as a step but says nothing about the language, so isInLanguage is ignored and
    // left out of the event.
    if (wordCount == 0) return TrackSpeakingTurn(dialogueRun, "not_heard", _run.Steps, 0);
    if (!isInLanguage) ++_run.WrongLanguageSteps;
    TrackSpeakingTurn(dialogueRun, "replied", _run.Steps, wordCount, isInLanguage);
}

// Sends a turn without counting it; the caller gives the index. Dialogue and quest come from the
// open run, so a call for any other run is dropped.
void KivoWorldTrackingCoordinator::TrackSpeakingTurn(int dialogueRun, Text state, int turnIndex, std::optional<int> wordCount,
                                                     std::optional<bool> isInLanguage) {
    if (!IsOpen(dialogueRun)) return;
    _service.Track(NewEvent("kivoworld_speaking_turn")
                       .WithProperty("kivoworld_dialogue_id", _run.DialogueId)
                       .WithProperty("kivoworld_quest_id", UnlessEmpty(_run.SpeakingInfo.QuestKey))
                       .WithProperty("kivoworld_speaking_turn_index", turnIndex)
                       .WithProperty("state", state)
                       .WithProperty("word_count", wordCount)
                       .WithProperty("is_target_language", isInLanguage));
}

// Doesn't close the run, so further turns and the end can still follow an error.
void KivoWorldTrackingCoordinator::TrackDialogueError(int dialogueRun, Text reason) {
    if (!IsOpen(dialogueRun)) return;
    _service.Track(NewEvent("kivoworld_error")
                       .WithProperty("error_type", "parlavo")
                       .WithProperty("failure_reason", reason)
                       .WithProperty("kivoworld_dialogue_id", _run.DialogueId));
}

void KivoWorldTrackingCoordinator::TrackDialogueEnd(int dialogueRun, bool success) {
    if (!IsOpen(dialogueRun)) return;
    // Marks the run as closed, so a second end for it finds nothing open. The other fields stay,
    // as the event below still reads them.
    _run.Number = 0;
    _dialogueTime.Stop();
    _service.Track(DialogueEvent("kivoworld_dialogue_end")
                       .WithProperty("total_words_spoken", _run.Words)
                       .WithProperty("num_steps", _run.Steps)
                       .WithProperty("kivoworld_wrong_language_steps", _run.WrongLanguageSteps)
                       .WithProperty("duration_ms", _dialogueTime.Milliseconds())
                       .WithProperty("success", success));
}

void KivoWorldTrackingCoordinator::TrackSceneLoad(std::optional<SceneId> previousSceneId, SceneId sceneId, int loadDurationMs) {
    if (_session == Session::Ended) return;
    // Remembered even before the session starts, as taps and drags name this scene as their
    // screen.
    _currentSceneId = sceneId;
    TrackLaunch();
    // The first load has no previous scene, and transform leaves it absent. The template argument
    // is needed there because an overloaded name can't be passed on its own.
    _service.Track(NewEvent("kivoworld_scene_load")
                       .WithProperty("kivoworld_scene_id", ToTrackingValue(sceneId))
                       .WithProperty("kivoworld_previous_scene_id", previousSceneId.transform(ToTrackingValue<SceneId>))
                       .WithProperty("kivoworld_scene_load_duration_ms", loadDurationMs));
}

void KivoWorldTrackingCoordinator::TrackWorldDrag(CameraState cameraState, bool didPerformAction, int durationMs) {
    // Without a scene there is no screen to name, and reading the empty optional below would be
    // undefined.
    if (!_currentSceneId) return;
    SendWhileActive(NewEvent("kivoworld_world_drag")
                        .WithProperty("duration_ms", durationMs)
                        .WithProperty("screen", ToTrackingValue(*_currentSceneId))
                        .WithProperty("state", ToTrackingValue(cameraState))
                        .WithProperty("did_perform_action", didPerformAction));
}

void KivoWorldTrackingCoordinator::TrackWorldTap(CameraState cameraState, bool didPerformAction) {
    if (!_currentSceneId) return;
    SendWhileActive(NewEvent("kivoworld_world_tap")
                        .WithProperty("screen", ToTrackingValue(*_currentSceneId))
                        .WithProperty("state", ToTrackingValue(cameraState))
                        .WithProperty("did_perform_action", didPerformAction));
}

void KivoWorldTrackingCoordinator::TrackCharacterTap(NpcKey npcKey, CameraState cameraState) {
    // A tap that hit no known character is dropped, like one before the first scene.
    if (!_currentSceneId || npcKey == NpcKey::None) return;
    SendWhileActive(InteractionEvent(ToTrackingValue(*_currentSceneId), ToTrackingValue(npcKey), "character_tap",
                                     ToTrackingValue(cameraState), true));
}

void KivoWorldTrackingCoordinator::TrackPropBoop(Text propKey, CameraState cameraState) {
    if (!_currentSceneId || propKey.empty()) return;
    SendWhileActive(
        InteractionEvent(ToTrackingValue(*_currentSceneId), propKey, "prop_boop", ToTrackingValue(cameraState), true));
}

// The phrase may be absent; the tap is tracked all the same.
void KivoWorldTrackingCoordinator::TrackHintTap(OptionalText hintPhrase) {
    if (!_currentSceneId) return;
    SendWhileActive(InteractionEvent(ToTrackingValue(*_currentSceneId), "hint", "hint_tap", "visible", true)
                        .WithProperty("phrase", hintPhrase));
}

void KivoWorldTrackingCoordinator::TrackInteraction(Text screen, Text tapTarget, Text action, Text state, bool didPerformAction) {
    // An event lacking one of these texts is dropped whole, not sent with gaps.
    if (screen.empty() || tapTarget.empty() || action.empty() || state.empty()) return;
    SendWhileActive(WithShownDialogue(InteractionEvent(screen, tapTarget, action, state, didPerformAction)));
}

void KivoWorldTrackingCoordinator::TrackUiShow(Text screen, Text uiType, Text component, Text state) {
    if (screen.empty() || uiType.empty() || component.empty() || state.empty()) return;
    SendWhileActive(WithShownDialogue(NewEvent("kivoworld_ui_show")
                                          .WithProperty("screen", screen)
                                          .WithProperty("ui_type", uiType)
                                          .WithProperty("component", component)
                                          .WithProperty("state", state)));
}

void KivoWorldTrackingCoordinator::TrackDialogueOptionTap(const std::vector<DialogueOption>& options,
                                                          std::optional<int> optionId) {
    // The option's line id becomes the tap target. An absent or unknown id matches no option, so
    // nothing is sent.
    for (const auto& option : options)
        if (option.Id == optionId) return TrackInteraction("dialogue", option.LineId, "option_tap", "options", true);
}

void KivoWorldTrackingCoordinator::TrackQuestAcquire(const QuestDefinition& definition) {
    // emplace reports false for a quest instance seen before, so each is tracked once. It is noted
    // before the session is looked at, which also keeps duplicates out of the queue.
    if (!_seenAcquisitions.emplace(definition.QuestKey, definition.QuestInstanceId).second) return;
    if (_session == Session::NotStarted) return _pendingAcquisitions.push_back(definition);
    SendWhileActive(QuestEvent("kivoworld_quest_acquire", definition));
}

// Neither queued nor checked for repeats: before the session starts, an acceptance is lost.
void KivoWorldTrackingCoordinator::TrackQuestAccept(const QuestDefinition& definition) {
    SendWhileActive(QuestEvent("kivoworld_quest_accept", definition));
}

// The words cover every counted run of this quest instance: runs of 12 and 5 words give 17.
// Without any, the map's operator[] supplies 0.
void KivoWorldTrackingCoordinator::TrackQuestComplete(const QuestDefinition& definition, QuestResult result) {
    SendWhileActive(QuestEvent("kivoworld_quest_complete", definition)
                        .WithProperty("kivoworld_quest_result", ToTrackingValue(result))
                        .WithProperty("total_words_spoken", _questWords[{definition.QuestKey, definition.QuestInstanceId}]));
}

// An absent character or quest stays absent in the event; the delta and the total are sent as
// given.
void KivoWorldTrackingCoordinator::TrackProgression(Text progressionType, OptionalText characterId, OptionalText questId,
                                                    int delta, int total) {
    SendWhileActive(NewEvent("kivoworld_progression")
                        .WithProperty("kivoworld_progression_type", LowerCase(progressionType))
                        .WithProperty("kivoworld_progression_delta", delta)
                        .WithProperty("kivoworld_progression_total", total)
                        .WithProperty("kivoworld_quest_id", questId)
                        .WithProperty("world_character_name", characterId.transform(LowerCase)));
}

void KivoWorldTrackingCoordinator::TrackCharacterUnlock(Text characterName, int progressionTotal) {
    SendWhileActive(NewEvent("kivoworld_character_unlock")
                        .WithProperty("world_character_name", LowerCase(characterName))
                        .WithProperty("kivoworld_progression_total", progressionTotal));
}

void KivoWorldTrackingCoordinator::TrackLocationUnlock(Text locationId) {
    SendWhileActive(NewEvent("kivoworld_location_unlock").WithProperty("kivoworld_location_id", LowerCase(locationId)));
}

void KivoWorldTrackingCoordinator::TrackItemReceive(Text itemKey, const std::map<std::string, std::string>& descriptors) {
    SendWhileActive(NewEvent("kivoworld_item_receive")
                        .WithProperty("kivoworld_item_id", itemKey)
                        .WithProperty("kivoworld_item_variant", FormatVariant(descriptors)));
}

void KivoWorldTrackingCoordinator::TrackCheckpoint(Text flow, int flowVersion, int index, Text name) {
    // Keeps all four values until TrackSessionStart passes them back in here. After the session's
    // end, SendWhileActive drops the checkpoint.
    if (_session == Session::NotStarted) return _pendingCheckpoints.push_back({flow, flowVersion, index, name});
    SendWhileActive(NewEvent("kivoworld_checkpoint")
                        .WithProperty("kivoworld_checkpoint_flow", flow)
                        .WithProperty("kivoworld_checkpoint_flow_version", flowVersion)
                        .WithProperty("kivoworld_checkpoint_index", index)
                        .WithProperty("kivoworld_checkpoint_name", name));
}

void KivoWorldTrackingCoordinator::SetDialogue(OptionalText dialogueId, OptionalText characterName) {
    // Compares with the dialogue shown so far, so setting the same one again sends no second
    // checkpoint. Hiding it in between does: "a", "a", none, "a" gives two.
    if (dialogueId && dialogueId != _shownDialogueId)
        if (const auto found = _dialogueCheckpoints.find(*dialogueId); found != _dialogueCheckpoints.end())
            TrackCheckpoint(_checkpointFlow, _checkpointFlowVersion, found->second.Index, found->second.Name);
    _shownDialogueId = dialogueId;
    _shownDialogueCharacter = characterName.transform(LowerCase);
}

// Replaces the earlier set. A dialogue already on screen isn't looked up again, so its checkpoint
// has to be registered before it appears.
void KivoWorldTrackingCoordinator::SetDialogueCheckpoints(Text flow, int flowVersion,
                                                          std::map<std::string, DialogueCheckpoint> checkpoints) {
    _checkpointFlow = flow;
    _checkpointFlowVersion = flowVersion;
    _dialogueCheckpoints = std::move(checkpoints);
}

// The event is taken by value, so the context is attached to this method's own copy.
void KivoWorldTrackingCoordinator::Track(AbstractKivoWorldTrackingEvent event) {
    event.AttachContext(_context);
    SendWhileActive(event);
}

// Drops what comes outside the session. An event that must survive until the start has to be
// queued before it gets here.
void KivoWorldTrackingCoordinator::SendWhileActive(const WorldEvent& event) {
    if (IsSessionActive()) _service.Track(event);
}

// Reads _run, so the run must be filled in before its start event is built and still be in place
// for its end event.
auto KivoWorldTrackingCoordinator::DialogueEvent(std::string name) const -> WorldEvent {
    return NewEvent(std::move(name))
        .WithProperty("kivoworld_dialogue_id", _run.DialogueId)
        .WithProperty("kivoworld_dialogue_type", _run.SpeakingInfo.QuestType)
        .WithProperty("kivoworld_quest_id", UnlessEmpty(_run.SpeakingInfo.QuestKey));
}

auto KivoWorldTrackingCoordinator::QuestEvent(std::string name, const QuestDefinition& definition) const -> WorldEvent {
    return NewEvent(std::move(name))
        .WithProperty("kivoworld_quest_id", definition.QuestKey)
        .WithProperty("kivoworld_quest_type", ToTrackingValue(definition.QuestType))
        .WithProperty("world_character_name", LowerCase(definition.NpcKey));
}

// Checks nothing itself; callers make sure that the texts aren't empty.
auto KivoWorldTrackingCoordinator::InteractionEvent(Text screen, Text tapTarget, Text action, Text state,
                                                    bool didPerformAction) const -> WorldEvent {
    return NewEvent("kivoworld_interaction")
        .WithProperty("screen", screen)
        .WithProperty("tap_target", tapTarget)
        .WithProperty("action", action)
        .WithProperty("state", state)
        .WithProperty("did_perform_action", didPerformAction);
}

// Adds the dialogue on screen, which SetDialogue keeps apart from the spoken run. With none shown,
// the id is absent.
auto KivoWorldTrackingCoordinator::WithShownDialogue(WorldEvent event) const -> WorldEvent {
    return event.WithProperty("kivoworld_dialogue_id", _shownDialogueId)
        .WithProperty("world_character_name", _shownDialogueCharacter);
}
