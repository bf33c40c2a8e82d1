#pragma once
#include "Scene/Component.h"
#include "Speaking/ISpeakingExerciseView.h"

class Element;

// A plain microphone button, for when the screen's panel has no animated one to lend.
class SpeakingExerciseView final : public Component, public ISpeakingExerciseView {
public:
    void Show() override;
    void Hide() override;
    void ShowMicrophone() override;
    void HideMicrophone() override;  // after this, only its token ends a wait for a tap
    void SetState(SpeakingMicState state) override;
    Task<> WaitForMicTapAsync(CancelToken token) override;

protected:
    void OnStarted() override { MicButton(); }

private:
    Element& MicButton();

    std::shared_ptr<Element> _micButton;
    std::weak_ptr<Completion<>> _pendingTap;
};
