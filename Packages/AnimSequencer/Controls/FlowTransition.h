#pragma once
#include "AnimSequencer/Controls/PanelMotion.h"
#include "Scene/IFileReadListener.h"

// Shows and hides its object as a panel: by a fade, two sequencers, one that plays back and forth, or two chains.
// A transition may start while the opposite one runs; the last one started decides how the panel ends up.
class FlowTransition : public Component, public IFileReadListener {
public:
    enum class TransitionTypes { None, Fade, FlowMotion, FlowMotionYoyo, FlowChain };

    // Each transition raises its event once, also if it is cut short.
    AuthoredEvent TransitionInComplete;
    AuthoredEvent TransitionOutComplete;  // the object is deactivated right after it

    virtual void TransitionIn();
    virtual void TransitionOut();
    void SetActive(bool active);

    bool IsShown() const { return _isShown; }  // or on its way in
    bool IsTransitionActive() const { return _isTransitionActive; }

    void OnFileRead() override;

protected:
    virtual void OnTransitionInComplete();
    virtual void OnTransitionOutComplete();

    void OnCreated() override;
    void OnEnabled() override;

private:
    std::unique_ptr<PanelMotion> MakeMotion();
    void Begin(bool isIn);
    Task<> Follow(bool isIn, CancelToken transition);
    void Complete(bool isIn) { isIn ? OnTransitionInComplete() : OnTransitionOutComplete(); }
    void SetInputAllowed(bool isAllowed);

    bool _transitionInOnEnable = true, _suspendInputDuringTransition = true, _autoCreate = false;
    TransitionTypes _transitionType = TransitionTypes::None;
    Ref<CanvasGroup> _canvasGroup;  // by default the object's own
    float _fadeInDuration = 0.5f, _fadeOutDuration = 0.5f;
    Ref<AnimSequencer> _transitionIn, _transitionOut, _transition;
    Ref<::FlowChain> _chainIn, _chainOut;

    std::unique_ptr<PanelMotion> _motion = std::make_unique<PanelMotion>();
    Lifetime _run{*this};
    bool _isShown = false, _isTransitionActive = false;
    bool _isActivating = false, _appearsWhenSeen = false;

    using Self = FlowTransition;

public:
    using Serialised = Members<Self, &Self::_transitionInOnEnable, &Self::_suspendInputDuringTransition, &Self::_autoCreate,
                               &Self::_transitionType, &Self::_canvasGroup, &Self::_fadeInDuration, &Self::_fadeOutDuration,
                               &Self::_transitionIn, &Self::_transitionOut, &Self::_transition, &Self::_chainIn, &Self::_chainOut,
                               &Self::TransitionInComplete, &Self::TransitionOutComplete>;
};
