/*
 * Gives each method of the tracking interface a body that does nothing, so that code under test
 * can report freely. Methods with a result answer with an empty one: no uuid, zero seconds, run
 * number 0. No state is kept, so calls may come in any order.
 */
#pragma once
#include "Tracking/AbstractKivoWorldTrackingEvent.h"
#include "Tracking/IKivoWorldTrackingCoordinator.h"

// Tracks nothing. A test overrides what it wants to hear.
struct SilentTracking : IKivoWorldTrackingCoordinator {
    std::string ActivityUuid() const override { return {}; }
    double SessionTimeTaken() const override { return {}; }
    void TrackLaunch() override {}
    void TrackSessionStart() override {}
    void TrackSessionEnd() override {}
    void SetContentProgress(std::optional<std::int64_t>, std::optional<std::int64_t>) override {}
    void TrackAbort(Text) override {}
    // Every dialogue gets run number 0, so two of them can't be told apart by it. A test that must
    // match turns or ends to their start has to override this and hand out distinct numbers.
    int TrackDialogueStart(Text, const DialogueNodeSpeakingInfo&) override { return {}; }
    void TrackSpeakingPrompt(int) override {}
    void TrackSpeakingRecording(int) override {}
    void TrackDialogueTurn(int, int, bool) override {}
    void TrackDialogueError(int, Text) override {}
    void TrackDialogueEnd(int, bool) override {}
    void TrackSceneLoad(std::optional<SceneId>, SceneId, int) override {}
    void TrackWorldDrag(CameraState, bool, int) override {}
    void TrackWorldTap(CameraState, bool) override {}
    void TrackCharacterTap(NpcKey, CameraState) override {}
    void TrackPropBoop(Text, CameraState) override {}
    void TrackHintTap(OptionalText) override {}
    void TrackInteraction(Text, Text, Text, Text, bool) override {}
    void TrackUiShow(Text, Text, Text, Text) override {}
    void TrackDialogueOptionTap(const std::vector<DialogueOption>&, std::optional<int>) override {}
    void TrackQuestAcquire(const QuestDefinition&) override {}
    void TrackQuestAccept(const QuestDefinition&) override {}
    void TrackQuestComplete(const QuestDefinition&, QuestResult) override {}
    void TrackProgression(Text, OptionalText, OptionalText, int, int) override {}
    void TrackCharacterUnlock(Text, int) override {}
    void TrackLocationUnlock(Text) override {}
    void TrackItemReceive(Text, const std::map<std::string, std::string>&) override {}
    void TrackCheckpoint(Text, int, int, Text) override {}
    void SetDialogue(OptionalText, OptionalText) override {}
    void SetDialogueCheckpoints(Text, int, std::map<std::string, DialogueCheckpoint>) override {}
    // The typed methods above don't pass through here: a test that overrides this one alone hears
    // nothing of a world tap.
    void Track(AbstractKivoWorldTrackingEvent) override {}
};
