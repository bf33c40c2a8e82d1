// Between a mini-game and its HUD.
#pragma once

struct MiniGameSettings {
    float TimerDuration = 0;  // seconds

    bool HasTimer() const { return TimerDuration > 0; }
};

struct MiniGameResult {
    bool Success = false;
    int Score = 0, MaxScore = 0;
    float TimeElapsed = 0;  // seconds
    float Accuracy = 0;     // 0 to 1
};

struct MiniGameTimerTickSignal {
    float Remaining = 0, Total = 0;
};
struct MiniGameScoreChangedSignal {
    int Score = 0, MaxScore = 0;
};
// One move was judged.
struct MiniGameFeedbackSignal {
    bool IsCorrect = false;
};
// A game begins.
struct MiniGameHudConfigSignal {
    MiniGameSettings Settings;
};
struct MiniGameResultReadySignal {
    MiniGameResult Result;
};
struct MiniGameResultsDismissedSignal {};
