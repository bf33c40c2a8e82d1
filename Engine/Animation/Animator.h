// Poses its object by a graph of states, which parameters steer: see AnimatorGraph.h. Given a clip instead, it plays just that.
// Each time that the object becomes active, the first state begins anew. Costs nothing while it rests.
#pragma once
#include "Animation/AnimatorGraph.h"
#include "Animation/ClipMixer.h"
#include "Records/Members.h"
#include "Scene/Component.h"
#include "Tasks/Task.h"

class Animator final : public Component {
public:
    // A name that the graph lacks is logged, and reads as 0.
    void SetFloat(AnimatorName parameter, float value);
    float GetFloat(AnimatorName parameter);
    void SetInteger(AnimatorName parameter, int value) { SetFloat(parameter, float(value)); }
    void SetBool(AnimatorName parameter, bool value) { SetFloat(parameter, value ? 1 : 0); }
    bool GetBool(AnimatorName parameter) { return GetFloat(parameter) != 0; }
    // It stays set until a transition takes it or it is reset.
    void SetTrigger(AnimatorName trigger) { SetBool(trigger, true); }
    void ResetTrigger(AnimatorName trigger) { SetBool(trigger, false); }

    // Each begins at that part of the state's clip.
    void Play(AnimatorName state, float normalisedTime = 0) { CrossFade(state, 0, normalisedTime); }
    void CrossFade(AnimatorName state, float seconds, float normalisedTime = 0);
    // Back to the first state, with every parameter at 0.
    void Rebind();

    // During a transition the current state is still its source. Outside of one, the next state is the current one.
    bool IsInTransition() const { return _mixer.IsBlending(); }
    AnimatorName CurrentState() const { return NameOf(IsInTransition() ? _source : _target); }
    AnimatorName NextState() const { return NameOf(_target); }

protected:
    void OnEnabled() override { Enter(0, 0); }

private:
    const AnimatorGraph& Graph();
    AnimatorName NameOf(int state) const { return _graph ? _graph->States()[state].Name : AnimatorName(); }
    float* FindValue(AnimatorName parameter);
    void Enter(int state, float blendSeconds, float normalisedTime = 0);
    bool IsDue(const AnimatorGraph::Transition& transition) const;
    bool TakeTransition();
    void Wake();
    Task<> Run();

    Asset<AnimatorGraph> _graph;
    Asset<AnimationClip> _clip;

    std::vector<float> _values;                     // of the parameters
    std::vector<std::shared_ptr<ClipPose>> _poses;  // of the states
    ClipMixer _mixer;
    int _source = 0, _target = 0;
    bool _isRunning = false;

public:
    using Serialised = Members<Animator, &Animator::_graph, &Animator::_clip>;
};
