#pragma once
#include "Host/KivoWorldActivityCommand.h"
#include "Messaging/Event.h"

#include <cstdint>

// A task is a quest that isn't a chat.
struct SessionStats {
    std::int64_t Xp = 0;
    int WordsUsed = 0;
    int TasksCompletedToday = 0;
    int TotalTasksToday = 0;

    bool HasIncompleteTasks() const { return TasksCompletedToday < TotalTasksToday; }
    bool AllTasksCompleted() const { return TotalTasksToday > 0 && TotalTasksToday == TasksCompletedToday; }
};

// Counts what the learner does in one stay in the world, and knows when that session is complete: when the day's last task
// was finished in it, or when a script asks for its end.
class ISessionProgress {
public:
    virtual ~ISessionProgress() = default;

    virtual SessionStats Stats() const = 0;

    virtual Event<>& CompletionReady() = 0;
    virtual bool IsCompletionPending() const = 0;  // for either reason
    virtual bool IsCompletionRequested() const = 0;
    virtual void RequestCompletion() = 0;
    // Clears both reasons. True if the tasks were one of them.
    virtual bool TryConsumeQuestCompletion() = 0;

    // The host has accepted the record, which must not be sent again.
    virtual void ConsumeNativeSessionEnd() = 0;
    // Nothing until something was earned or finished.
    virtual std::optional<KivoWorldSessionEndPayload> TryGetNativeSessionEnd() const = 0;
};
