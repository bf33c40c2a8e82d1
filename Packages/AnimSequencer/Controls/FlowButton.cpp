/*
 * Plays a button's feedback through sequencers and holds its click back until the animations it
 * waits for are over. Changes of state go through DoStateTransition to PlayAction, which remembers
 * the present look in _currentState. A touch-down, a completed hold or a release leads to
 * HandleClick, which starts the FinishClick task for an interactable button. _isWaiting is shared
 * by both paths: while the task waits, it keeps out further clicks and changes of look.
 */
#include "AnimSequencer/Controls/FlowButton.h"

#include "AnimSequencer/Chains/ChainRules.h"
#include "Canvas/EventSystem.h"
#include "Runtime/Engine.h"
#include "Tasks/Finally.h"
#include "Tasks/Guarded.h"

#include <utility>

void FlowButton::OnCreated() {
    Button::OnCreated();
    Clicked.Subscribe(*this, [this] { OnClick.Raise(); });

    // All record their targets before any poses one, since they often share them.
    for (const auto& sequencer : _states.All())
        if (sequencer && !sequencer->IsCreated()) sequencer->Create(true);
    for (const auto& sequencer : _states.All())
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
    // Cancels a click that still waits. Its task then leaves _isWaiting alone, which is why the
    // flag is reset here.
    _click.End();
    _isWaiting = _isHeld = false;
}

void FlowButton::ValidateStates() {
    for (const auto& sequencer : _states.All())
        if (sequencer) sequencer->Settings.ForbidOwnStart();
}

bool FlowButton::IsEventSystemEnabled() const { return GetEngine().Get<EventSystem>().IsEnabled(); }

void FlowButton::PlayAction(const Ref<AnimSequencer>& sequencer, bool fromStart) {
    // Playing from the start is a one-off that leaves the present look in place. Otherwise the
    // sequencer becomes the look, and null just lets the one before play back.
    const auto before = fromStart ? nullptr : std::exchange(_currentState, sequencer);
    const auto play = [&] {
        if (before && before != sequencer) before->PlayBackwards(_backwardsTimeScale);
        if (sequencer) fromStart ? sequencer->PlayFromStart() : sequencer->PlayForward();
    };
    Guarded(play, "An animation of", typeid(*this));  // a broken one mustn't cost the click
}

void FlowButton::DoStateTransition(SelectionState state, bool instant) {
    Button::DoStateTransition(state, instant);
    // What is missed here is made up for by FinishClick, which repeats the transition with the
    // latest state.
    if (_isWaiting) return;
    const bool isDisabled = state == SelectionState::Disabled;
    // Neither disabled nor pressed means no look at all. A disabled or pressed state without a
    // sequencer keeps the look that is there.
    if (!isDisabled && state != SelectionState::Pressed)
        PlayAction(nullptr, false);
    else if (const auto& look = isDisabled ? _states.Disabled : _states.ClickHeld)
        PlayAction(look, false);
    SetAllActive(_states.ActiveWhileEnabled, !isDisabled);
    SetAllActive(_states.ActiveWhileDisabled, isDisabled);
}

void FlowButton::InstantClearState() {
    Button::InstantClearState();
    if (!_isWaiting) PlayAction(nullptr, false);
}

void FlowButton::OnPointerDown(const CanvasPointer& pointer) {
    if (_clickOnTouchDown) {
        OnClickDown.Raise();
        PlayAction(_states.ClickActivateDown, true);
        HandleClick();
    }
    // A second press during a hold doesn't start the time anew.
    if (_clickOnTouchHold && !std::exchange(_isHeld, true)) _timer = 0;
    Button::OnPointerDown(pointer);
}

void FlowButton::Update() {
    if (!_isHeld) return;
    _timer += GetEngine().Get<Loop>().Time().Delta();
    if (_timer < _touchHoldDuration) return;
    // Cleared before the click, so that one hold clicks once.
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
    // With either option the click comes from the press or the hold, and the release mustn't add
    // another.
    if (!_clickOnTouchDown && !_clickOnTouchHold) HandleClick();
}

void FlowButton::HandleClick() {
    if (_isWaiting || !IsEventSystemEnabled()) return;
    if (!IsInteractable()) {
        OnClickDisabled.Raise();
        return PlayAction(_states.ClickDisabled, true);
    }
    OnClickImmediate.Raise();
    // Ends the task of an earlier click, so that only the newest one can finish.
    _click.Restart();
    FinishClick(_click).Forget();
}

// The click itself, once the animations that it waits for have played.
Task<> FlowButton::FinishClick(CancelToken token) {
    const auto isPlaying = [](const Ref<AnimSequencer>& sequencer) { return sequencer && sequencer->IsPlaying(); };
    // Runs on a thrown cancellation as well. With a cancelled token the flag may already belong to
    // a newer click, so it is left as it is.
    const Finally done([this, token] {
        if (!token.IsCancelled()) _isWaiting = false;
    });
    if (_waitForHeldAnim && isPlaying(_states.ClickHeld)) {
        if (_states.ClickHeld->IsPlayingBackwards()) _states.ClickHeld->PlayForward();  // the release has turned it round
        _isWaiting = true;
        while (isPlaying(_states.ClickHeld)) co_await NextFrame(token);
        // The release may have cleared the look already. Naming it again lets the next lines put
        // it back to its start.
        _currentState = _states.ClickHeld;
    }
    // Reset at once instead of played backwards, so that it doesn't run alongside the release
    // animation.
    if (const auto look = std::exchange(_currentState, nullptr)) {
        look->SetPosition(0);
        look->Pause();
    }
    PlayAction(_states.ClickReleased, true);
    if (_waitForReleasedAnim && isPlaying(_states.ClickReleased)) {
        _isWaiting = true;
        while (isPlaying(_states.ClickReleased)) co_await NextFrame(token);
    }

    // Without any wait this is an ordinary click. After one, the event system is asked again, as
    // it may have been disabled in the meantime. The flag is cleared before the listeners run, so
    // the transition below isn't ignored.
    if (!std::exchange(_isWaiting, false)) co_return Click();
    if (IsEventSystemEnabled()) Clicked.Raise();
    // A listener may have deactivated the button.
    if (IsActive()) DoStateTransition(State(), false);  // it may have changed meanwhile
}
