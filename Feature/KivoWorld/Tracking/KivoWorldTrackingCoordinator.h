/*
 * Defines the one object that world code calls to report what the learner does, and that decides
 * whether an event goes to the tracking service. Its Session state moves from NotStarted to Active
 * to Ended, and the private helpers build events from a shared context and test that state. A
 * dialogue is tracked as a numbered run: TrackDialogueStart returns the number, and callers hand
 * it back with each later report on that dialogue. Quests, checkpoints and words are kept here
 * between calls, so the order of calls matters.
 */
#pragma once
#include "Foundation/Stopwatch.h"
#include "Quest/DialogueNodeSpeakingInfo.h"
#include "Quest/QuestDefinition.h"
#include "Tracking/IKivoWorldTrackingCoordinator.h"
#include "Tracking/KivoWorldTrackingContext.h"
#include "Tracking/KivoWorldTrackingEvent.h"

#include <set>

struct IActivityLoadTrackingContext;
struct ITrackingService;

// Builds the world's events and sends those that the state of the session allows. Before it starts, only the launch, scene loads
// and aborts go out, while acquired quests and checkpoints wait for the start. After its end nothing does.
class KivoWorldTrackingCoordinator final : public IKivoWorldTrackingCoordinator {
public:
    // The service and the load context are kept as references, so both must outlive the
    // coordinator. The two stopwatches are built from the same clocks.
    KivoWorldTrackingCoordinator(ITrackingService& service, const IWorldScoreManager& worldScore,
                                 const IActivityLoadTrackingContext& load, const Clocks& clocks)
        : _service(service), _context(worldScore), _load(load), _activeTime(clocks), _dialogueTime(clocks) {}

    std::string ActivityUuid() const override { return _context.ActivityUuid; }
    double SessionTimeTaken() const override { return _activeTime.Seconds(); }
    void TrackLaunch() override;
    void TrackSessionStart() override;
    void TrackSessionEnd() override;
    void SetContentProgress(std::optional<std::int64_t> day, std::optional<std::int64_t> sessionNumber) override;
    void TrackAbort(Text reason) override;

    int TrackDialogueStart(Text dialogueId, const DialogueNodeSpeakingInfo& speakingInfo) override;
    // Steps counts the turns so far, so the turn now being prompted is one higher: with Steps at 0
    // this sends index 1. The index is read from the current run before dialogueRun is looked at.
    void TrackSpeakingPrompt(int dialogueRun) override { TrackSpeakingTurn(dialogueRun, "prompted", _run.Steps + 1); }
    void TrackSpeakingRecording(int dialogueRun) override { TrackSpeakingTurn(dialogueRun, "recording", _run.Steps + 1); }
    void TrackDialogueTurn(int dialogueRun, int wordCount, bool isInLanguage) override;
    void TrackDialogueError(int dialogueRun, Text reason) override;
    void TrackDialogueEnd(int dialogueRun, bool success) override;

    void TrackSceneLoad(std::optional<SceneId> previousSceneId, SceneId sceneId, int loadDurationMs) override;
    void TrackWorldDrag(CameraState cameraState, bool didPerformAction, int durationMs) override;
    void TrackWorldTap(CameraState cameraState, bool didPerformAction) override;
    void TrackCharacterTap(NpcKey npcKey, CameraState cameraState) override;
    void TrackPropBoop(Text propKey, CameraState cameraState) override;
    void TrackHintTap(OptionalText hintPhrase) override;
    void TrackInteraction(Text screen, Text tapTarget, Text action, Text state, bool didPerformAction) override;
    void TrackUiShow(Text screen, Text uiType, Text component, Text state) override;
    void TrackDialogueOptionTap(const std::vector<DialogueOption>& options, std::optional<int> optionId) override;

    void TrackQuestAcquire(const QuestDefinition& definition) override;
    void TrackQuestAccept(const QuestDefinition& definition) override;
    void TrackQuestComplete(const QuestDefinition& definition, QuestResult result) override;
    void TrackProgression(Text progressionType, OptionalText characterId, OptionalText questId, int delta, int total) override;
    void TrackCharacterUnlock(Text characterName, int progressionTotal) override;
    void TrackLocationUnlock(Text locationId) override;
    void TrackItemReceive(Text itemKey, const std::map<std::string, std::string>& descriptors) override;

    void TrackCheckpoint(Text flow, int flowVersion, int index, Text name) override;
    void SetDialogue(OptionalText dialogueId, OptionalText characterName) override;
    void SetDialogueCheckpoints(Text flow, int flowVersion, std::map<std::string, DialogueCheckpoint> checkpoints) override;

    void Track(AbstractKivoWorldTrackingEvent event) override;

private:
    using WorldEvent = AbstractKivoWorldTrackingEvent;
    using QuestIdentity = std::pair<std::string, std::string>;  // key and instance id
    enum class Session { NotStarted, Active, Ended };
    struct DialogueRun {
        // A run's number is what callers hold on to, so it must not be used again for another run.
        int Number = 0;  // 0: none is open
        std::string DialogueId;
        DialogueNodeSpeakingInfo SpeakingInfo;
        int Words = 0, Steps = 0, WrongLanguageSteps = 0;
    };
    // Owns its strings, so a checkpoint can wait for the session to start without relying on the
    // caller's text.
    struct Checkpoint {
        std::string Flow;
        int FlowVersion, Index;
        std::string Name;
    };

    bool IsSessionActive() const { return _session == Session::Active; }
    // The test against 0 is needed because _run.Number is also 0 while no run is open, and a
    // caller passing 0 would otherwise match. A number left over from an earlier run fails the
    // last comparison.
    bool IsOpen(int dialogueRun) const { return IsSessionActive() && dialogueRun != 0 && dialogueRun == _run.Number; }
    // Word count and language are empty by default, since a prompt or a recording has no finished
    // answer to measure.
    void TrackSpeakingTurn(int dialogueRun, Text state, int turnIndex, std::optional<int> wordCount = {},
                           std::optional<bool> isInLanguage = {});
    void SendWhileActive(const WorldEvent& event);

    // Returns the base type by value. KivoWorldTrackingEvent adds no fields of its own, only the
    // attached context, so nothing is lost in that conversion.
    WorldEvent NewEvent(std::string name) const { return KivoWorldTrackingEvent(std::move(name), _context); }
    WorldEvent DialogueEvent(std::string name) const;
    WorldEvent QuestEvent(std::string name, const QuestDefinition& definition) const;
    WorldEvent InteractionEvent(Text screen, Text tapTarget, Text action, Text state, bool didPerformAction) const;
    // Works on its own copy of the event, so the caller must go on with the returned one.
    WorldEvent WithShownDialogue(WorldEvent event) const;

    ITrackingService& _service;
    KivoWorldTrackingContext _context;
    const IActivityLoadTrackingContext& _load;

    // Kept apart from _session, because the launch is reported while the session is still
    // NotStarted.
    bool _didTrackLaunch = false;
    Session _session = Session::NotStarted;
    Stopwatch _activeTime;
    int _sessionWords = 0;
    std::optional<SceneId> _currentSceneId;

    // Key and instance id together identify a quest, so two instances with the same key are
    // separate entries.
    std::set<QuestIdentity> _seenAcquisitions;
    std::vector<QuestDefinition> _pendingAcquisitions;
    std::map<QuestIdentity, int> _questWords;

    DialogueRun _run;
    // Stands outside _run so that clearing the run doesn't lose the count.
    int _lastRunNumber = 0;
    Stopwatch _dialogueTime;

    std::vector<Checkpoint> _pendingCheckpoints;
    std::optional<std::string> _shownDialogueId, _shownDialogueCharacter;
    // One flow and version hold for the whole map below, as SetDialogueCheckpoints takes all three
    // together.
    std::string _checkpointFlow;
    int _checkpointFlowVersion = 0;
    std::map<std::string, DialogueCheckpoint> _dialogueCheckpoints;
};
