/*
 * Drives the microphone artboard by firing its triggers and setting its waveform number for each
 * microphone state. Presses on the artboard come back through the triggers observed in OnCreated,
 * and a press on the microphone both raises an event and completes a pending wait.
 */
#include "UI/Speaking/SpeakingVectaView.h"

#include "Foundation/KivoWorldLog.h"
#include "Records/EnumNames.h"

#include <fmt/format.h>

void SpeakingVectaView::OnCreated() {
    ObserveTrigger(SkipPointerDownPath, [this] { SkipClicked.Raise(); });
    ObserveTrigger(MicPointerDownPath, [this] { HandleMicPressed(); });
}

// Brings the bound artboard to its resting look: no skip button and the microphone off. Without
// the waveform number only a warning is logged, and the rest of the view carries on.
void SpeakingVectaView::RefreshWidgetBindings() {
    SetSkipButtonVisible(false);
    if (!GetNumber(WaveformInputNumPath))
        KivoWorldLog.Warning(
            "SpeakingVectaView: 'waveform_input_num' was not found on the speaking artboard; the waveform will not animate");
    SetTrigger(ButtonsDisableMicOffTrigPath);
}

void SpeakingVectaView::Hide() {
    _pendingTap.Clear();
    SetSkipButtonVisible(false);
    EnableWidget(false);
}

void SpeakingVectaView::SetState(SpeakingMicState state) {
    KivoWorldLog.Debug(fmt::format("SpeakingVectaView.SetState({})", EnumName(state)));
    switch (state) {
        case SpeakingMicState::Idle:
            SetTrigger(ButtonsActivateMicOffTrigPath);
            return SetWaveformInputNum(0);
        case SpeakingMicState::Recording:
            SetTrigger(ButtonsActivateMicOnTrigPath);
            return SetWaveformInputNum(100);
        case SpeakingMicState::Processing:
            SetTrigger(ButtonsDisableTrigPath);
            return SetWaveformInputNum(0);
        case SpeakingMicState::Disabled:
            SetTrigger(ButtonsDisableMicOffTrigPath);
            return SetTrigger(ButtonsDisableTrigPath);
    }
}

Task<> SpeakingVectaView::WaitForMicTapAsync(CancelToken token) {
    token.ThrowIfCancelled();
    co_await _pendingTap.WaitAsync(token);
}

// Listeners of MicClicked are told before the waiting task is resolved.
void SpeakingVectaView::HandleMicPressed() {
    MicClicked.Raise();
    _pendingTap.Resolve();
}
