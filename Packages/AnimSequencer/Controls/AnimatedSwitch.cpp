/*
 * Takes a two-sided state from one side to the other by means of its sequencer. Follow is given
 * the wanted side again and again: it begins a transition when that side changes, and settles once
 * the sequencer has stopped moving towards it. Only Settle tells the shared counter which objects
 * are wanted; a transition merely shows both sides.
 */
#include "AnimSequencer/Controls/AnimatedSwitch.h"

namespace {

void JumpTo(AnimSequencer& sequencer, bool isOn) {
    // Paused first, so that the sequence doesn't play on from the position it is put at.
    sequencer.Pause();
    isOn ? sequencer.JumpToEnd() : sequencer.SetPosition(0);
}

}  // namespace

void AnimatedSwitch::Reset(const Setup& setup, bool isOn) {
    if (const auto& sequencer = setup.Sequencer) {
        if (!sequencer->IsCreated()) sequencer->Create(false);
        JumpTo(*sequencer, isOn);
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
        if (isOn != _isOn || _isInTransition) Settle(setup, isOn);
        return;
    }
    const bool isOnItsWay = isOn ? sequencer->IsPlayingForwards() : sequencer->IsPlayingBackwards();
    if (isOn != _isOn && !isOnItsWay) return BeginTransition(setup, isOn);
    if (!_isInTransition || isOnItsWay) return;
    JumpTo(*sequencer, isOn);  // it has arrived, unless something has stopped it
    Settle(setup, isOn);
}

void AnimatedSwitch::BeginTransition(const Setup& setup, bool isOn) {
    if (_isInTransition) Settle(setup, _isOn);  // the unfinished one, so that the counts stay paired
    // Set after Settle, which writes both of these fields itself.
    _isOn = isOn;
    _isInTransition = true;

    AnimSequencer& sequencer = *setup.Sequencer;
    if (isOn ? setup.SkipsForwards : setup.SkipsBackwards) {
        // This leaves the sequencer paused, so the next Follow doesn't find it on its way and
        // settles.
        JumpTo(sequencer, isOn);
    } else if (isOn) {
        sequencer.PlayForward(setup.ForwardsTimeScale);
    } else {
        sequencer.PlayBackwards(setup.BackwardsTimeScale);
    }
    SwitchedObjects::Show(setup.WhileOn);
    SwitchedObjects::Show(setup.WhileOff);
}
