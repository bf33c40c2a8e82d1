#pragma once
#include "AnimSequencer/Chains/FlowChain.h"
#include "AnimSequencer/Sequencer/AnimSequencer.h"
#include "Canvas/CanvasGroup.h"

// Shows and hides its object as a panel: by a fade, two sequencers, one that plays back and forth, or two chains.
// A transition may start while the opposite one runs; the last one started decides how the panel ends up.
class FlowTransition : public Component {
public:
    enum class TransitionTypes { None, Fade, FlowMotion, FlowMotionYoyo, FlowChain };

    AuthoredEvent TransitionInComplete;
    AuthoredEvent TransitionOutComplete;  // the object is deactivated right after it

    bool IsActive = false;  // the panel is shown or on its way in; Component::IsActive is something else
    bool IsTransitionActive = false;

    virtual void TransitionIn();
    virtual void TransitionOut();
    void SetActive(bool active);

protected:
    virtual void OnTransitionInComplete();
    virtual void OnTransitionOutComplete();

    void OnCreated() override;
    void OnEnabled() override;
    void OnDestroyed() override { StopFade(); }

private:
    void FallBackIfIncomplete();
    void Begin(bool isIn);
    AuthoredEvent* Play(bool isIn);
    void CutChainShort(bool isIn);
    AuthoredEvent* PlayYoyo(bool isIn);
    void Fade(bool isIn);
    void StopFade();
    void Complete(bool isIn) { isIn ? OnTransitionInComplete() : OnTransitionOutComplete(); }
    void SetInputAllowed(bool isAllowed);

    bool _transitionInOnEnable = true, _suspendInputDuringTransition = true, _autoCreate = false;
    TransitionTypes _transitionType = TransitionTypes::None;
    Ref<CanvasGroup> _canvasGroup;  // by default the object's own
    float _fadeInDuration = 0.5f, _fadeOutDuration = 0.5f;
    Ref<AnimSequencer> _transitionIn, _transitionOut, _transition;
    Ref<::FlowChain> _chainIn, _chainOut;

    std::shared_ptr<ITweener> _fade;
    Subscription _inEnd, _outEnd;
    bool _isActivating = false, _appearsWhenSeen = false;

    using Self = FlowTransition;

public:
    using Serialised = Members<Self, &Self::_transitionInOnEnable, &Self::_suspendInputDuringTransition, &Self::_autoCreate,
                               &Self::_transitionType, &Self::_canvasGroup, &Self::_fadeInDuration, &Self::_fadeOutDuration,
                               &Self::_transitionIn, &Self::_transitionOut, &Self::_transition, &Self::_chainIn, &Self::_chainOut,
                               &Self::TransitionInComplete, &Self::TransitionOutComplete>;
};
