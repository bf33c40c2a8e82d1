#pragma once
#include "Dialogue/DialogueMetadata.h"
#include "Tasks/Task.h"

class ISpeakingExerciseView;
class ISpeakingMediaView;

// The line that was on screen when the exercise began.
class ISpeakingDialogueLineView {
public:
    virtual ~ISpeakingDialogueLineView() = default;
    virtual void Hide() = 0;
    virtual bool IsVoicePlaying() const = 0;
    virtual void DisableReplay() = 0;
    virtual void EnableReplay() = 0;  // if the line has a voice
};

// Plays a node's options as a spoken exchange with its character.
class ISpeakingExercisePresenter {
public:
    virtual ~ISpeakingExercisePresenter() = default;

    // The id of the option to go on with, or none to end the dialogue. prevLine is what the character said last.
    virtual Task<std::optional<int>> RunAsync(Ref<ISpeakingExerciseView> view, Ref<ISpeakingMediaView> speakingMediaView,
                                              std::shared_ptr<ISpeakingDialogueLineView> lineView,
                                              std::vector<DialogueOption> options, NodeMetadata node,
                                              std::optional<std::string> prevLine, CancelToken token) = 0;
    // Begins to open the node's conversation in the background, once.
    virtual void EnsureConversationInitialized(const NodeMetadata& node, CancelToken token) = 0;
    virtual void CloseUnusedConversation() = 0;
};
