#pragma once
#include "Inventory/InventoryBank.h"
#include "Messaging/Event.h"
#include "Speaking/Capture/Transcription.h"
#include "Speaking/SpeakingTurnResult.h"

// What one exercise is about.
struct SpeakingConversationConfig {
    std::string ResourceId;
    std::string Title;
    std::optional<std::string> QuestType;
    std::string QuestId;
    std::string Npc;                                      // in lower case
    std::optional<std::vector<InventoryItem>> ShopItems;  // only where something is ordered
    std::string CefrLevel;
};

// What became of a recording that was handed in.
enum class SpokenTurn { Sent, Silence, CaptureFailed };

// A spoken exchange with a character. Initialise it; for each turn start a recording, then stop and advance or cancel; close it
// before it is initialised again. Answers come when the other side is ready, and wait until they are taken.
class ISpeakingConversation {
public:
    virtual ~ISpeakingConversation() = default;

    virtual Event<>& OnRecordingStarted() = 0;
    virtual Event<>& OnCaptureFailed() = 0;
    virtual Event<std::string>& OnTerminated() = 0;     // by the other side or the line, with the reason
    virtual Event<Transcription>& OnTranscribed() = 0;  // before the turn is sent
    virtual bool IsTerminated() const = 0;
    virtual float MaxRecordingDuration() const = 0;  // seconds

    // Ends when the conversation is ready for the first turn. Cancelling the token closes the conversation, also after that.
    virtual Task<> InitializeConversation(SpeakingConversationConfig config, CancelToken token) = 0;
    virtual void CloseConversation() = 0;

    virtual void StartRecording(std::vector<std::string> contextualStrings) = 0;
    virtual void CancelRecording() = 0;
    // Tells the other side what the character said last, in place of its own opening.
    virtual void InjectPreviousLine(const std::string& line) = 0;
    // Ends the recording and sends what was heard.
    virtual Task<SpokenTurn> StopAndAdvanceAsync(CancelToken token) = 0;
    // The next answer, however long it takes. Whoever gives up waiting misses none: the next call gives it.
    virtual Task<SpeakingTurnResult> AnswerAsync(CancelToken token) = 0;
};
