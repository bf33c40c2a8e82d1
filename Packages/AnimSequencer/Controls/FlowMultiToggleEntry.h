#pragma once
#include "AnimSequencer/Controls/AnimatedSwitch.h"

// One named state of a FlowMultiToggle, which is on or off whatever the others are.
class FlowMultiToggleEntry {
public:
    FlowMultiToggleEntry() = default;
    FlowMultiToggleEntry(std::string name, bool isOn) { Setup(std::move(name), isOn); }

    std::function<void()> OnChanged;  // belongs to the toggle, while that is enabled

    // Stores both and tells nobody.
    void Setup(std::string name, bool isOn);
    const std::string& Name() const { return _name; }
    bool IsOn() const { return _isOn; }
    void SetIsOn(bool isOn);

    const Ref<AnimSequencer>& Sequencer() const { return _sequencer; }
    float Duration() const { return _sequencer ? _sequencer->Duration() : 0; }
    float CurrentValue() const { return _sequencer ? _sequencer->Time() : 0; }
    void SetCurrentValue(float seconds);

    // For the toggle. The handlers do nothing before Initialise.
    void Initialise(ActiveCounter& activeCounter);
    void HandleEnable();
    void HandlePostEnable();
    void HandleUpdate();
    void Validate();

private:
    AnimatedSwitch::Setup SwitchSetup() const;

    std::string _name = "State";
    bool _isOn = false;
    Ref<AnimSequencer> _sequencer;
    bool _skipForwardsAnim = false, _skipBackwardsAnim = false;  // jump instead of playing
    float _forwardsTimeScale = 1, _backwardsTimeScale = 1;
    SceneObjects _activeWhileOn, _activeWhileOff;

    ActiveCounter* _activeCounter = nullptr;  // the toggle's, which owns this entry
    AnimatedSwitch _switch;

    using Self = FlowMultiToggleEntry;

public:
    using Serialised =
        Members<Self, &Self::_name, &Self::_isOn, &Self::_sequencer, &Self::_skipForwardsAnim, &Self::_forwardsTimeScale,
                &Self::_skipBackwardsAnim, &Self::_backwardsTimeScale, &Self::_activeWhileOn, &Self::_activeWhileOff>;
};
