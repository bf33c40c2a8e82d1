/*
 * Carries the on/off flag of one state to its switch, building the switch's setup from the current
 * fields for each call. Setup only stores the flag, while SetIsOn also notifies and makes the
 * switch follow. The switch is left alone until Initialise has stored the toggle's counter,
 * because SwitchSetup dereferences it.
 */
#include "AnimSequencer/Controls/FlowMultiToggleEntry.h"

#include <utility>

void FlowMultiToggleEntry::Setup(std::string name, bool isOn) {
    _name = std::move(name);
    _isOn = isOn;
}

void FlowMultiToggleEntry::SetIsOn(bool isOn) {
    // Setting the value it already has neither notifies nor touches the switch. HandleUpdate reads
    // the flag again after OnChanged, so a listener that flips it back has the last word.
    if (std::exchange(_isOn, isOn) == isOn) return;
    if (OnChanged) OnChanged();
    HandleUpdate();
}

void FlowMultiToggleEntry::SetCurrentValue(float seconds) {
    if (_sequencer) _sequencer->SetPosition(seconds);
}

AnimatedSwitch::Setup FlowMultiToggleEntry::SwitchSetup() const {
    return {_sequencer,         _activeWhileOn,      _activeWhileOff,   *_activeCounter,
            _forwardsTimeScale, _backwardsTimeScale, _skipForwardsAnim, _skipBackwardsAnim};
}

void FlowMultiToggleEntry::Initialise(ActiveCounter& activeCounter) {
    _activeCounter = &activeCounter;
    HandleEnable();
}

void FlowMultiToggleEntry::HandleEnable() {
    if (_activeCounter) _switch.Reset(SwitchSetup(), _isOn);
}

void FlowMultiToggleEntry::HandlePostEnable() {
    if (_activeCounter) _switch.Settle(SwitchSetup(), _isOn);
}

void FlowMultiToggleEntry::HandleUpdate() {
    if (_activeCounter) _switch.Follow(SwitchSetup(), _isOn);
}

void FlowMultiToggleEntry::Validate() {
    if (_sequencer) _sequencer->Settings.CompileEarlyAndPlayOnRequest();
}
