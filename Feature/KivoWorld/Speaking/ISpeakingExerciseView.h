/*
 * Lets the presenter show, hide and restyle the learner's microphone button, and suspend a turn
 * until it is tapped or the token ends the wait.
 */
#pragma once
#include "Speaking/SpeakingMicState.h"
#include "Tasks/Task.h"

// The learner's microphone button.
class ISpeakingExerciseView {
public:
    virtual ~ISpeakingExerciseView() = default;
    virtual void Show() = 0;
    virtual void Hide() = 0;
    virtual void ShowMicrophone() = 0;
    virtual void HideMicrophone() = 0;
    virtual void SetState(SpeakingMicState state) = 0;
    virtual Task<> WaitForMicTapAsync(CancelToken token) = 0;
};
