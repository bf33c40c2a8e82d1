#pragma once
#include "AnimSequencer/Controls/AnimatedSwitch.h"
#include "Canvas/Toggle.h"

// A toggle whose looks are played by sequencers, and which switches objects with its states.
class FlowToggle : public Toggle, public ILateUpdate, public IFileReadListener {
public:
    struct AnimationStates {
        Ref<AnimSequencer> Selected;  // forward is on
        Ref<AnimSequencer> Disabled;  // forward is not interactable
        Ref<AnimSequencer> Pressed;   // plays while the pointer is down
    };

    AuthoredEvent OnClick;  // also when the toggle isn't interactable

    // Where the two sequencers stand, in seconds.
    float SelectedDuration() const { return _states.Selected ? _states.Selected->Duration() : 0; }
    float DisabledDuration() const { return _states.Disabled ? _states.Disabled->Duration() : 1; }
    float SelectedValue() const { return _states.Selected ? _states.Selected->Time() : 0; }
    float DisabledValue() const { return _states.Disabled ? _states.Disabled->Time() : 0; }
    void SetSelectedValue(float seconds);
    void SetDisabledValue(float seconds);

    // Counts with the toggle's own lists: an object stays active while anybody wants it.
    void EnableObject(SceneObject& object) { _activeCounter.Change(object, 1); }
    void DisableObject(SceneObject& object) { _activeCounter.Change(object, -1); }
    static void EnableWhileTransition(SceneObject& object) { object.SetActive(true); }

    void ValidateStates();
    void OnFileRead() override { ValidateStates(); }

    void OnPointerDown(const CanvasPointer& pointer) override;
    void OnPointerUp(const CanvasPointer& pointer) override;
    void OnPointerClick(const CanvasPointer& pointer) override;
    void LateUpdate() override;

protected:
    void OnEnabled() override;
    void OnDisabled() override;

private:
    void EndPress();
    AnimatedSwitch::Setup SelectedSetup();
    AnimatedSwitch::Setup DisabledSetup();

    float _forwardsTimeScale = 1, _backwardsTimeScale = 1;
    SceneObjects _activeWhileOn, _activeWhileOff, _activeWhileEnabled, _activeWhileDisabled;
    AnimationStates _states;

    ActiveCounter _activeCounter;
    AnimatedSwitch _selected, _disabled;
    bool _isPressed = false;

    using Self = FlowToggle;

public:
    using Serialised =
        Extends<Self, Toggle, &Self::_forwardsTimeScale, &Self::_backwardsTimeScale, &Self::_activeWhileOn,
                &Self::_activeWhileOff, &Self::_activeWhileEnabled, &Self::_activeWhileDisabled, &Self::OnClick, &Self::_states>;
};
