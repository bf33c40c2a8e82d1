#include "AnimSequencer/Controls/FlowButton.h"

#include "AnimSequencer/Chains/ChainRules.h"
#include "Canvas/EventSystem.h"
#include "Runtime/Engine.h"

#include <utility>

void FlowButton::OnCreated() {
    Button::OnCreated();
    Clicked.Subscribe(*this, [this] { OnClick.Raise(); });

    // All record their targets before any poses one, since they often share them.
    const auto all = {_states.Disabled,      _states.ClickDisabled,     _states.ClickHeld,
                      _states.ClickReleased, _states.ClickActivateDown, _states.ClickActivateHold};
    for (const auto& sequencer : all)
        if (sequencer && !sequencer->IsCreated()) sequencer->Create(true);
    for (const auto& sequencer : all)
        if (sequencer) sequencer->Prepare();
}

void FlowButton::OnEnabled() {
    Button::OnEnabled();
    // A look that was hidden together with the button couldn't play back.
    for (const auto& look : {_states.ClickHeld, _states.Disabled})
        if (look && look != _currentState && look->Time() > 0 && !look->IsPlaying()) look->SetPosition(0);
}

void FlowButton::OnDisabled() {
    Button::OnDisabled();
    _currentState = nullptr;
    _wait.Dispose();
    _isHeld = false;
}

void FlowButton::ValidateStates() {
    for (const auto& sequencer : {_states.ClickHeld, _states.ClickDisabled, _states.ClickReleased, _states.Disabled})
        if (sequencer && sequencer->Settings.Activation != UIAnimSequencerSettings::ActivationTriggers::Never)
            sequencer->Settings.PlayOnRequestOnly();
}

bool FlowButton::IsEventSystemEnabled() const { return GetEngine().Get<EventSystem>().IsEnabled(); }

void FlowButton::PlayAction(const Ref<AnimSequencer>& sequencer, bool fromStart) {
    if (fromStart) {
        if (sequencer) sequencer->PlayFromStart();
        return;
    }
    if (_currentState && _currentState != sequencer) _currentState->PlayBackwards(_backwardsTimeScale);
    _currentState = sequencer;
    if (sequencer) sequencer->PlayForward();
}

void FlowButton::DoStateTransition(SelectionState state, bool instant) {
    Button::DoStateTransition(state, instant);
    if (IsWaiting()) return;
    const bool isDisabled = state == SelectionState::Disabled;
    if (!isDisabled && state != SelectionState::Pressed)
        PlayAction(nullptr, false);
    else if (const auto& look = isDisabled ? _states.Disabled : _states.ClickHeld)
        PlayAction(look, false);
    SetAllActive(_states.ActiveWhileEnabled, !isDisabled);
    SetAllActive(_states.ActiveWhileDisabled, isDisabled);
}

void FlowButton::InstantClearState() {
    Button::InstantClearState();
    if (!IsWaiting()) PlayAction(nullptr, false);
}

void FlowButton::OnPointerDown(const CanvasPointer& pointer) {
    if (_clickOnTouchDown) {
        OnClickDown.Raise();
        PlayAction(_states.ClickActivateDown, true);
        HandleClick();
    }
    if (_clickOnTouchHold && !std::exchange(_isHeld, true)) _timer = 0;
    Button::OnPointerDown(pointer);
}

void FlowButton::Update() {
    if (!_isHeld) return;
    _timer += GetEngine().Get<Loop>().Time().Delta();
    if (_timer < _touchHoldDuration) return;
    _isHeld = false;
    OnClickHeld.Raise();
    PlayAction(_states.ClickActivateHold, true);
    HandleClick();
}

void FlowButton::OnPointerUp(const CanvasPointer& pointer) {
    _isHeld = false;
    Button::OnPointerUp(pointer);
}

void FlowButton::OnPointerExit(const CanvasPointer& pointer) {
    Button::OnPointerExit(pointer);
    if (_animateOnTouchExit && IsInteractable()) PlayAction(nullptr, false);
}

void FlowButton::OnPointerClick(const CanvasPointer&) {
    if (!_clickOnTouchDown && !_clickOnTouchHold) HandleClick();
}

void FlowButton::HandleClick() {
    if (IsWaiting() || !IsEventSystemEnabled()) return;
    if (!IsInteractable()) {
        OnClickDisabled.Raise();
        return PlayAction(_states.ClickDisabled, true);
    }
    OnClickImmediate.Raise();
    if (_waitForHeldAnim && _states.ClickHeld && _states.ClickHeld->IsPlaying()) return WaitForHeld();
    if (const auto look = std::exchange(_currentState, nullptr)) {
        look->SetPosition(0);
        look->Pause();
    }
    if (!PlayReleased()) Click();
}

void FlowButton::WaitForHeld() {
    const auto held = _states.ClickHeld;
    if (held->Sequence()->IsBackwards()) held->PlayForward();  // the release has turned it round
    const auto release = [this, held] {
        held->SetPosition(0);
        held->Pause();
        if (!PlayReleased()) Clicked.Raise();
    };
    // Turned round at its very end, it has nothing left to play and would never complete.
    if (!held->IsPlaying()) return release();
    WaitFor(*held, release);
}

// True if the click now waits for that animation.
bool FlowButton::PlayReleased() {
    PlayAction(_states.ClickReleased, true);
    if (!_waitForReleasedAnim || !_states.ClickReleased || !_states.ClickReleased->IsPlaying()) return false;
    WaitFor(*_states.ClickReleased, [this] {
        if (IsEventSystemEnabled()) Clicked.Raise();
    });
    return true;
}

void FlowButton::WaitFor(AnimSequencer& sequencer, std::function<void()> then) {
    _wait = sequencer.Settings.OnSequenceComplete.Subscribe(WhileActive(), [this, then = std::move(then)] {
        _wait.Dispose();
        then();
        if (IsActive() && !IsWaiting()) DoStateTransition(State(), false);  // it may have changed meanwhile
    });
}
