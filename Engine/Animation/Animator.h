// An object that is always in one of some named states, each with a clip. An integer parameter can choose the state.
// Each time that the object becomes active, the first state begins anew.
#pragma once
#include "Animation/ClipPose.h"
#include "Assets/Asset.h"
#include "Records/Members.h"
#include "Scene/Component.h"
#include "Tasks/Task.h"

class Animator final : public Component {
public:
    struct State {
        std::string Name;
        int Value = 0;  // of the parameter, for which this state is chosen
        Asset<AnimationClip> Clip;
        std::string Trigger;  // with one, the parameter never chooses this state
    };

    void SetInteger(std::string_view parameter, int value);
    int GetInteger(std::string_view parameter) const { return parameter == _parameter ? _value : 0; }

    // Plays the state with that trigger once, and then returns to the one that the parameter chooses.
    void SetTrigger(std::string_view trigger);

    // At once, from a part of its clip.
    void Play(std::string_view state, float normalisedTime = 0);
    const std::string& CurrentState() const;
    // The parameter asks for another state, which begins with the next animation step.
    bool IsInTransition() const { return _next != _current; }

protected:
    void OnEnabled() override;

private:
    Task<> Run();
    void ChooseByParameter();
    void Enter(int state, float normalisedTime);
    void Advance(float seconds);

    std::string _parameter = "State";
    std::vector<State> _states;
    int _value = 0;
    int _current = 0, _next = 0;
    float _time = 0;
    ClipPose _pose;
    CancelSource _stay;  // in the present state
    bool _isRunning = false;

public:
    using Serialised = Members<Animator, &Animator::_parameter, &Animator::_states>;
};
