/*
 * Drives one switch by whether the toggle is on and another by whether it can't be used, and plays
 * a third sequencer for a press. LateUpdate polls both conditions, so a change made by any route
 * is followed without a notification. The switches share one counter, so their lists may overlap.
 */
#include "AnimSequencer/Controls/FlowToggle.h"

#include <utility>

AnimatedSwitch::Setup FlowToggle::SelectedSetup() {
    return {_states.Selected, _activeWhileOn, _activeWhileOff, _activeCounter, _forwardsTimeScale, _backwardsTimeScale};
}

AnimatedSwitch::Setup FlowToggle::DisabledSetup() {
    // Forward means disabled here, so the list for disabled takes the place that the list for on
    // has in SelectedSetup.
    return {_states.Disabled, _activeWhileDisabled, _activeWhileEnabled, _activeCounter, _forwardsTimeScale, _backwardsTimeScale};
}

void FlowToggle::OnEnabled() {
    Toggle::OnEnabled();
    if (_states.Pressed && !_states.Pressed->IsCreated()) _states.Pressed->Create(true);
    _selected.Reset(SelectedSetup(), IsOn());
    _disabled.Reset(DisabledSetup(), !GetInteractable());
    _selected.Settle(SelectedSetup(), IsOn());
    _disabled.Settle(DisabledSetup(), !GetInteractable());
}

void FlowToggle::OnDisabled() {
    Toggle::OnDisabled();
    EndPress();  // the release won't reach it
}

void FlowToggle::LateUpdate() {
    _disabled.Follow(DisabledSetup(), !GetInteractable());
    _selected.Follow(SelectedSetup(), IsOn());
}

void FlowToggle::SetSelectedValue(float seconds) {
    if (_states.Selected) _states.Selected->SetPosition(seconds);
}

void FlowToggle::SetDisabledValue(float seconds) {
    if (_states.Disabled) _states.Disabled->SetPosition(seconds);
}

void FlowToggle::OnPointerDown(const CanvasPointer& pointer) {
    // The flag keeps a second pointer down from restarting a press that hasn't ended.
    if (!std::exchange(_isPressed, true) && _states.Pressed) _states.Pressed->PlayFromStart();
    Toggle::OnPointerDown(pointer);
}

void FlowToggle::OnPointerUp(const CanvasPointer& pointer) {
    EndPress();
    Toggle::OnPointerUp(pointer);
}

void FlowToggle::EndPress() {
    // Does nothing unless a press is under way, so a release that comes after OnDisabled doesn't
    // rewind twice.
    if (std::exchange(_isPressed, false) && _states.Pressed) _states.Pressed->Rewind(true);
}

void FlowToggle::OnPointerClick(const CanvasPointer& pointer) {
    // Toggle handles the click first, so listeners of OnClick find the state that it leaves
    // behind.
    Toggle::OnPointerClick(pointer);
    OnClick.Raise();
}

void FlowToggle::ValidateStates() {
    for (const auto& sequencer : {_states.Selected, _states.Disabled, _states.Pressed})
        if (sequencer) sequencer->Settings.CompileEarlyAndPlayOnRequest();
}
