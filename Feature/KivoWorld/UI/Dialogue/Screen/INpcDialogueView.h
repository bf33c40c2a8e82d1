#pragma once
#include "Dialogue/DialogueMetadata.h"
#include "Tasks/Task.h"

// The dialogue panel, as a conversation uses it.
class INpcDialogueView {
public:
    virtual ~INpcDialogueView() = default;

    // Until the learner continues or, if so asked, the voice has ended.
    virtual Task<> ShowLineAsync(DialogueLine line, bool autoContinueAfterVoice, CancelToken token) = 0;
    // For a line that options follow at once.
    virtual void ShowLine(const DialogueLine& line, CancelToken token) = 0;
    // The id of the chosen option; none when no option is available.
    virtual Task<std::optional<int>> ShowOptionsAsync(std::vector<DialogueOption> options, CancelToken token) = 0;
    virtual bool IsVoicePlaying() const = 0;
    virtual void DisableReplay() = 0;
    virtual void Hide() = 0;
    virtual void HideButtons() = 0;  // the line stays
    virtual void ShowExitOnly() = 0;
    virtual void EnableReplay() = 0;  // if the line has a voice
};
