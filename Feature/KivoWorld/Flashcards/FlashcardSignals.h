// Between a round of flashcards and the screen that shows its buttons.
#pragma once
#include "Speaking/SpeakingMicState.h"

struct FlashcardDrillStartedSignal {
    bool Translate = false;
};
struct FlashcardDrillCompletedSignal {};
struct FlashcardDrillMicStateChangedSignal {
    SpeakingMicState State = SpeakingMicState::Idle;
};
struct FlashcardSkipRequestedSignal {};
struct FlashcardMicToggleRequestedSignal {};
