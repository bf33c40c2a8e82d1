#pragma once
#include "Foundation/SceneId.h"
#include "Npc/NpcKey.h"
#include "Quest/QuestState.h"

#include <cstdint>
#include <map>
#include <optional>
#include <string>
#include <vector>

class AbstractKivoWorldTrackingEvent;
enum class CameraState;
struct DialogueNodeSpeakingInfo;
struct DialogueOption;
struct QuestDefinition;

// A dialogue that counts as a step of a flow.
struct DialogueCheckpoint {
    int Index = 0;
    std::string Name;
};

// What the world tells the learner's analytics. Callers needn't ask whether an event is due: before the session starts and after
// it has ended, what doesn't belong there is dropped. Nothing is awaited and nothing fails.
class IKivoWorldTrackingCoordinator {
public:
    using Text = const std::string&;
    using OptionalText = const std::optional<std::string>&;

    virtual ~IKivoWorldTrackingCoordinator() = default;

    virtual std::string ActivityUuid() const = 0;  // of this visit
    virtual double SessionTimeTaken() const = 0;   // seconds
    virtual void TrackLaunch() = 0;
    virtual void TrackSessionStart() = 0;
    virtual void TrackSessionEnd() = 0;
    virtual void SetContentProgress(std::optional<std::int64_t> day, std::optional<std::int64_t> sessionNumber) = 0;
    virtual void TrackAbort(Text reason) = 0;

    // A spoken conversation is a run. Starting one closes the one before and gives its number; 0 means that none was started.
    virtual int TrackDialogueStart(Text dialogueId, const DialogueNodeSpeakingInfo& speakingInfo) = 0;
    virtual void TrackSpeakingPrompt(int dialogueRun) = 0;
    virtual void TrackSpeakingRecording(int dialogueRun) = 0;
    virtual void TrackDialogueTurn(int dialogueRun, int wordCount, bool isInLanguage) = 0;
    virtual void TrackDialogueError(int dialogueRun, Text reason) = 0;
    virtual void TrackDialogueEnd(int dialogueRun, bool success) = 0;

    virtual void TrackSceneLoad(std::optional<SceneId> previousSceneId, SceneId sceneId, int loadDurationMs) = 0;
    virtual void TrackWorldDrag(CameraState cameraState, bool didPerformAction, int durationMs) = 0;
    virtual void TrackWorldTap(CameraState cameraState, bool didPerformAction) = 0;
    virtual void TrackCharacterTap(NpcKey npcKey, CameraState cameraState) = 0;
    virtual void TrackPropBoop(Text propKey, CameraState cameraState) = 0;
    virtual void TrackHintTap(OptionalText hintPhrase) = 0;
    virtual void TrackInteraction(Text screen, Text tapTarget, Text action, Text state, bool didPerformAction) = 0;
    virtual void TrackUiShow(Text screen, Text uiType, Text component, Text state) = 0;
    virtual void TrackDialogueOptionTap(const std::vector<DialogueOption>& options, std::optional<int> optionId) = 0;

    virtual void TrackQuestAcquire(const QuestDefinition& definition) = 0;
    virtual void TrackQuestAccept(const QuestDefinition& definition) = 0;
    virtual void TrackQuestComplete(const QuestDefinition& definition, QuestResult result) = 0;
    virtual void TrackProgression(Text progressionType, OptionalText characterId, OptionalText questId, int delta, int total) = 0;
    virtual void TrackCharacterUnlock(Text characterName, int progressionTotal) = 0;
    virtual void TrackLocationUnlock(Text locationId) = 0;
    virtual void TrackItemReceive(Text itemKey, const std::map<std::string, std::string>& descriptors) = 0;

    virtual void TrackCheckpoint(Text flow, int flowVersion, int index, Text name) = 0;
    // The conversation on screen, or none. One that was registered as a checkpoint is tracked as it appears.
    virtual void SetDialogue(OptionalText dialogueId, OptionalText characterName) = 0;
    virtual void SetDialogueCheckpoints(Text flow, int flowVersion, std::map<std::string, DialogueCheckpoint> checkpoints) = 0;

    // An event that is defined elsewhere.
    virtual void Track(AbstractKivoWorldTrackingEvent event) = 0;
};
