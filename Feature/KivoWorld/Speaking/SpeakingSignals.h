#pragma once
#include "Npc/NpcKey.h"

#include <string>

struct SpeakingExerciseStartedSignal {
    std::string NodeName;
};
// Only of an exercise that came to a conclusion.
struct SpeakingExerciseCompletedSignal {
    std::string NodeName;
};
// Once for each turn of the learner.
struct WordsSpokenSignal {
    int Count = 0;
};
// Asks for the toast which says that talking with the character failed.
struct ShowErrorSignal {
    ::NpcKey NpcKey = ::NpcKey::None;
};
