#include "AnimSequencer/Chains/ConfigurableWaiter.h"

#include "AnimSequencer/Chains/ChainRules.h"
#include "Runtime/Engine.h"

#include <utility>

namespace {

std::uint32_t FrameOf(const Component& owner) { return owner.GetEngine().Get<Loop>().Time().FrameNumber(); }

}  // namespace

void ConfigurableWaiter::StartWait(const Component& owner) {
    _continueEvent = false;
    _timeCountdown = ContinueDelay;
    _clicks.Dispose();  // of a wait that was stopped
    if (ContinueMode == BaseChainStep::ContinueMode::ContinueOnButton)
        _clicks = ContinueButton->Clicked.Subscribe(owner, [this] { HandleContinueClick(); });
}

bool ConfigurableWaiter::DidContinueInputOccur(const Component& owner, float deltaTime) {
    using enum BaseChainStep::ContinueMode;
    switch (ContinueMode) {
        case ContinueAutomatically:
            return true;
        case ContinueOnAnyInput:
            return (WasPrimaryPointerPressed(owner) && FrameOf(owner) != _lastWaitFrame) || _continueEvent;
        case ContinueOnButton:
        case ContinueOnEvent:
            return _continueEvent;
        case ContinueAfterTime:
            return (_timeCountdown -= deltaTime) <= 0;
    }
    ThrowModeNotImplemented("continueMode", std::to_underlying(ContinueMode));
}

void ConfigurableWaiter::EndWait(const Component& owner) {
    _clicks.Dispose();
    _lastWaitFrame = FrameOf(owner);
}
