/*
 * Waits by the same continue modes as a step: StartWait() clears what an earlier wait left, then
 * DidContinueInputOccur() is polled until it says true.
 */
#include "AnimSequencer/Chains/ConfigurableWaiter.h"

#include "AnimSequencer/Chains/ChainRules.h"

#include <utility>

void ConfigurableWaiter::StartWait(const ChainRun& run) {
    _continueEvent = false;
    _timeCountdown = ContinueDelay;
    _clicks.Dispose();  // of a wait that was stopped
    if (ContinueMode == BaseChainStep::ContinueMode::ContinueOnButton && ContinueButton)
        _clicks = ContinueButton->Clicked.Subscribe(run, [this] { HandleContinueClick(); });
}

bool ConfigurableWaiter::DidContinueInputOccur(const ChainRun& run, float deltaTime) {
    using enum BaseChainStep::ContinueMode;
    switch (ContinueMode) {
        case ContinueAutomatically:
            return true;
        case ContinueOnAnyInput:
            return run.WasPressed() || _continueEvent;
        case ContinueOnButton:
            // A button that is gone must not hold the wait forever.
            return _continueEvent || !ContinueButton;
        case ContinueOnEvent:
            return _continueEvent;
        case ContinueAfterTime:
            // Each poll takes off its time, so ask once a frame: 0.05 left at 0.02 a poll ends on
            // the third.
            return (_timeCountdown -= deltaTime) <= 0;
    }
    ThrowModeNotImplemented("continueMode", std::to_underlying(ContinueMode));
}
