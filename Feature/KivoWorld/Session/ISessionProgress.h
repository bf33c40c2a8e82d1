#pragma once
#include "Messaging/Event.h"

#include <cstdint>
#include <optional>

struct KivoWorldSessionEndPayload;

struct SessionStats {
    std::int64_t Xp = 0;
    int WordsUsed = 0;
    int TasksCompletedToday = 0, TotalTasksToday = 0;
};

// What the learner has done in this session, and whether that completes it.
class ISessionProgress {
public:
    virtual ~ISessionProgress() = default;

    virtual SessionStats Stats() const = 0;
    virtual Event<>& CompletionReady() = 0;
    // The day's tasks were finished, or the end was requested, and that hasn't been presented yet.
    virtual bool IsCompletionPending() const = 0;
    virtual bool IsCompletionRequested() const = 0;
    virtual void RequestCompletion() = 0;
    // Takes the pending completion, if there is one.
    virtual bool TryConsumeQuestCompletion() = 0;

    // The host has accepted the record of the session's end.
    virtual void ConsumeNativeSessionEnd() = 0;
    virtual std::optional<KivoWorldSessionEndPayload> TryGetNativeSessionEnd() = 0;
};
