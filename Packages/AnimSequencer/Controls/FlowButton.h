#pragma once
#include "AnimSequencer/Controls/SwitchedObjects.h"
#include "AnimSequencer/Sequencer/AnimSequencer.h"
#include "Canvas/Button.h"

// A button whose feedback is played by sequencers. By default its click waits for the release animation, so where the game can be
// paused that sequencer needs "isIndependentUpdate".
class FlowButton : public Button, public IUpdate, public IFileReadListener {
public:
    struct AnimationStates {
        Ref<AnimSequencer> ClickHeld;          // forward while it is pressed
        Ref<AnimSequencer> ClickReleased;      // at each click
        Ref<AnimSequencer> ClickDisabled;      // at a click while it isn't interactable
        Ref<AnimSequencer> Disabled;           // forward while it isn't interactable
        Ref<AnimSequencer> ClickActivateDown;  // at a click on touch-down
        Ref<AnimSequencer> ClickActivateHold;  // at a click by holding
        SceneObjects ActiveWhileEnabled, ActiveWhileDisabled;

        std::array<Ref<AnimSequencer>, 6> All() const {
            return {Disabled, ClickDisabled, ClickHeld, ClickReleased, ClickActivateDown, ClickActivateHold};
        }
    };

    AuthoredEvent OnClick;           // together with Clicked
    AuthoredEvent OnClickImmediate;  // before any waiting
    AuthoredEvent OnClickDisabled, OnClickDown, OnClickHeld;

    bool IsEventSystemEnabled() const;
    // From the start, or else as the button's new look: forward, while the look before plays backwards.
    void PlayAction(const Ref<AnimSequencer>& sequencer, bool fromStart);

    void ValidateStates();
    void OnFileRead() override { ValidateStates(); }

    void OnPointerDown(const CanvasPointer& pointer) override;
    void OnPointerUp(const CanvasPointer& pointer) override;
    void OnPointerExit(const CanvasPointer& pointer) override;
    void OnPointerClick(const CanvasPointer& pointer) override;
    void Update() override;

protected:
    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override;
    void DoStateTransition(SelectionState state, bool instant) override;
    void InstantClearState() override;

private:
    void HandleClick();
    Task<> FinishClick(CancelToken token);

    AnimationStates _states;
    float _backwardsTimeScale = 1;
    bool _clickOnTouchDown = false, _clickOnTouchHold = false;  // with either, a release doesn't click
    float _touchHoldDuration = 1;
    bool _waitForHeldAnim = false, _waitForReleasedAnim = true;
    bool _animateOnTouchExit = false;

    Ref<AnimSequencer> _currentState;
    Lifetime _click{*this};
    bool _isWaiting = false;  // while a click waits for an animation, further clicks and changes of look are ignored
    float _timer = 0;
    bool _isHeld = false;

    using Self = FlowButton;

public:
    using Serialised =
        Extends<Self, Button, &Self::_states, &Self::_backwardsTimeScale, &Self::_clickOnTouchDown, &Self::_clickOnTouchHold,
                &Self::_touchHoldDuration, &Self::_waitForHeldAnim, &Self::_waitForReleasedAnim, &Self::_animateOnTouchExit,
                &Self::OnClick, &Self::OnClickImmediate, &Self::OnClickDisabled, &Self::OnClickDown, &Self::OnClickHeld>;
};
