/*
 * Offers one microphone button through two routes: callers either subscribe to its events or await
 * a single tap. The states of the exercise are turned into triggers and numbers of an artboard,
 * addressed by the text paths below. Hiding the view also ends a wait for a tap, so an exercise
 * that awaits one must be ready for that.
 */
#pragma once
#include "Speaking/ISpeakingExerciseView.h"
#include "UI/PendingAction.h"
#include "Widgets/AbstractVectaViewModelController.h"
#include "Widgets/IVectaPanelWidget.h"

// The animated microphone button, with a skip button beside it during a round of flashcards.
class SpeakingVectaView final : public AbstractVectaViewModelController, public IVectaPanelWidget, public ISpeakingExerciseView {
public:
    // The artboard's view model.
    static constexpr const char* LayoutEnumPath = "layout_enum";
    // The two values that SetSkipButtonVisible writes to LayoutEnumPath.
    static constexpr const char* MicOnlyLayout = "mic_only";
    static constexpr const char* WithSkipButtonLayout = "with_skip_button";
    static constexpr const char* MicPointerDownPath = "mic_pointer_down";
    static constexpr const char* SkipPointerDownPath = "skip_pointer_down";
    static constexpr const char* ButtonsDisableTrigPath = "buttons_disable_trig";
    static constexpr const char* ButtonsActivateMicOnTrigPath = "buttons_activate_mic_on_trig";
    static constexpr const char* ButtonsActivateMicOffTrigPath = "buttons_activate_mic_off_trig";
    // The text differs in form from its neighbours, and it is the text that is looked up in the
    // artboard.
    static constexpr const char* ButtonsDisableMicOffTrigPath = "mic_off_trig";
    static constexpr const char* WaveformInputNumPath = "waveform_input_num";

    void Play() override { Show(); }
    void Show() override { EnableWidget(true); }
    void Hide() override;  // also cancels the wait for a tap
    // Shows the microphone ready but not recording; the widget itself is switched on and off by
    // Show and Hide.
    void ShowMicrophone() override { SetState(SpeakingMicState::Idle); }
    void HideMicrophone() override { SetState(SpeakingMicState::Disabled); }
    void SetState(SpeakingMicState state) override;
    Task<> WaitForMicTapAsync(CancelToken token) override;

    void SetSkipButtonVisible(bool isVisible) { SetEnum(LayoutEnumPath, isVisible ? WithSkipButtonLayout : MicOnlyLayout); }
    void SetWaveformInputNum(int level) { SetNumber(WaveformInputNumPath, float(level)); }

    Event<> SkipClicked, MicClicked;

protected:
    void OnCreated() override;
    bool RequiresViewModel() const override { return true; }
    void RefreshWidgetBindings() override;

private:
    void HandleMicPressed();

    // Resolved by a press and cleared by Hide.
    PendingAction<> _pendingTap;
};
