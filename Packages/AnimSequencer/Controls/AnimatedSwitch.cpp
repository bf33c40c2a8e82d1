#include "AnimSequencer/Controls/AnimatedSwitch.h"

void AnimatedSwitch::Reset(const Setup& setup, bool isOn) {
    if (const auto& sequencer = setup.Sequencer) {
        if (!sequencer->IsCreated()) sequencer->Create(false);
        sequencer->Pause();
        sequencer->SetPosition(isOn ? sequencer->Duration() : 0);
    }
    _whileOn.Clear();
    _whileOff.Clear();
    setup.Counter.Forget(setup.WhileOn);
    setup.Counter.Forget(setup.WhileOff);
    _isInTransition = false;
}

void AnimatedSwitch::Settle(const Setup& setup, bool isOn) {
    _isOn = isOn;
    _isInTransition = false;
    _whileOn.Want(setup.WhileOn, isOn, setup.Counter);
    _whileOff.Want(setup.WhileOff, !isOn, setup.Counter);
}

void AnimatedSwitch::Follow(const Setup& setup, bool isOn) {
    const auto& sequencer = setup.Sequencer;
    if (!sequencer) {
        if (isOn != _isOn) Settle(setup, isOn);
        return;
    }
    const bool isOnItsWay = isOn ? sequencer->IsPlayingForwards() : sequencer->IsPlayingBackwards();
    if (isOn != _isOn && !isOnItsWay) return BeginTransition(setup, isOn);
    if (_isInTransition && sequencer->HasArrived(isOn)) Settle(setup, isOn);
}

void AnimatedSwitch::BeginTransition(const Setup& setup, bool isOn) {
    if (_isInTransition) Settle(setup, _isOn);  // the unfinished one, so that the counts stay paired
    _isOn = isOn;
    _isInTransition = true;

    AnimSequencer& sequencer = *setup.Sequencer;
    if (isOn ? setup.SkipsForwards : setup.SkipsBackwards) {
        sequencer.Pause();
        sequencer.SetPosition(isOn ? sequencer.Duration() : 0);
    } else if (isOn) {
        sequencer.PlayForward(setup.ForwardsTimeScale);
    } else {
        sequencer.PlayBackwards(setup.BackwardsTimeScale);
    }
    SwitchedObjects::Show(setup.WhileOn);
    SwitchedObjects::Show(setup.WhileOff);
}
