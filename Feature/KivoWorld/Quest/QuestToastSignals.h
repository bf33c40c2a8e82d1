#pragma once
#include "Npc/NpcKey.h"

#include <string>

enum class QuestToastState { Accepted, Completed, Failed, Reminder, Retry };

// Shows a toast without a quest, to see how it looks.
struct QuestToastPreviewRequestedSignal {
    ::NpcKey NpcKey = ::NpcKey::None;
    QuestToastState State = QuestToastState::Accepted;
};
struct QuestReminderToastRequestedSignal {
    std::string QuestKey;
};
// True while a toast is shown or queued.
struct QuestToastShowingSignal {
    bool IsShowing = false;
};
