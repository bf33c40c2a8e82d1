#include "AnimSequencer/Controls/FlowTransition.h"

#include "AnimSequencer/Abstraction/TweenFactoryProvider.h"
#include "Logging/Log.h"

#include <utility>

#include <fmt/format.h>

void FlowTransition::OnCreated() {
    if (!_canvasGroup) _canvasGroup = Object().Find<CanvasGroup>();
    if (!_canvasGroup) _canvasGroup = Object().Add<CanvasGroup>();
    FallBackIfIncomplete();
    if (!_autoCreate) return;
    if (_transitionType == TransitionTypes::FlowMotionYoyo) _transition->Create(true);
    if (_transitionType != TransitionTypes::FlowMotion) return;
    _transitionIn->Create(true);
    _transitionOut->Create(true);
}

void FlowTransition::FallBackIfIncomplete() {
    const auto fallBack = [this](std::string_view missing, std::string_view kind) {
        Log::Engine().Warning(
            fmt::format("No {} set for {} {}. Reverting TransitionType to None.", missing, Object().Name, kind));
        _transitionType = TransitionTypes::None;
    };
    if (_transitionType == TransitionTypes::FlowMotionYoyo && !_transition) fallBack("FlowMotion", "solo transition");
    if (_transitionType == TransitionTypes::FlowMotion && !(_transitionIn && _transitionOut))
        fallBack("FlowMotion", "transition");
    if (_transitionType == TransitionTypes::FlowChain && !(_chainIn && _chainOut)) fallBack("FlowChain", "transition");
}

void FlowTransition::OnEnabled() {
    if (_isActivating) return;
    if (IsTransitionActive && !IsActive) return Complete(false);  // it was still being hidden when it was disabled
    if (IsTransitionActive || _appearsWhenSeen || _transitionInOnEnable) return TransitionIn();
    IsActive = true;  // it is simply there
}

void FlowTransition::SetActive(bool active) {
    if (active != IsActive) active ? TransitionIn() : TransitionOut();
}

void FlowTransition::TransitionIn() {
    _isActivating = true;
    Object().SetActive(true);
    _isActivating = false;
    Begin(true);
}

void FlowTransition::TransitionOut() { Begin(false); }

void FlowTransition::Begin(bool isIn) {
    IsTransitionActive = true;
    IsActive = isIn;
    SetInputAllowed(false);
    Subscription& end = isIn ? _inEnd : _outEnd;
    end.Dispose();
    // A panel that nobody can see has nothing to animate, and may not even have been created.
    const bool isSeen = Object().IsActive();
    _appearsWhenSeen = isIn && !isSeen;
    if (!isSeen) return Complete(isIn);
    if (_transitionType == TransitionTypes::Fade) return Fade(isIn);

    AuthoredEvent* ended = Play(isIn);
    if (!ended) return Complete(isIn);
    end = ended->Subscribe(*this, [this, isIn] { Complete(isIn); });
}

// Returns the event that tells of the end, or null if nothing is left to play.
AuthoredEvent* FlowTransition::Play(bool isIn) {
    switch (_transitionType) {
        case TransitionTypes::None:
        case TransitionTypes::Fade:
            return nullptr;
        case TransitionTypes::FlowMotionYoyo:
            return PlayYoyo(isIn);
        case TransitionTypes::FlowMotion: {
            (isIn ? _transitionOut : _transitionIn)->Skip();
            AnimSequencer& sequencer = *(isIn ? _transitionIn : _transitionOut);
            sequencer.PlayFromStart();
            return sequencer.IsPlaying() ? &sequencer.Settings.OnSequenceComplete : nullptr;
        }
        case TransitionTypes::FlowChain: {
            CutChainShort(!isIn);
            ::FlowChain& chain = *(isIn ? _chainIn : _chainOut);
            chain.Play(false);
            return chain.IsPlaying() ? &chain.OnFinish : nullptr;
        }
    }
    throw std::logic_error(fmt::format("TransitionType: '{}' not Implemented", std::to_underlying(_transitionType)));
}

// Left to play, the opposite chain could have the last word on the pose, and leave a shown panel invisible.
void FlowTransition::CutChainShort(bool isIn) {
    ::FlowChain& chain = *(isIn ? _chainIn : _chainOut);
    if (!chain.ActiveStep()) return;
    chain.ForceSkipImmediate();
    chain.Stop();
    if ((isIn ? _inEnd : _outEnd).IsActive()) Complete(isIn);
}

AuthoredEvent* FlowTransition::PlayYoyo(bool isIn) {
    AnimSequencer& yoyo = *_transition;
    if (yoyo.IsPlaying()) isIn ? yoyo.Rewind(true) : yoyo.Skip();
    isIn ? yoyo.PlayForward() : yoyo.PlayBackwards();
    if (!yoyo.IsPlaying()) return nullptr;
    return isIn ? &yoyo.Settings.OnSequenceComplete : &yoyo.Settings.OnSequenceRewind;
}

void FlowTransition::Fade(bool isIn) {
    StopFade();
    if (isIn) _canvasGroup->SetAlpha(0);
    _fade =
        TweenFactoryProvider::Instance().Factory().DOFade(*_canvasGroup, isIn ? 1 : 0, isIn ? _fadeInDuration : _fadeOutDuration);
    _fade->OnComplete([this, isIn] { Complete(isIn); });
}

void FlowTransition::StopFade() {
    if (const auto fade = std::exchange(_fade, nullptr)) fade->Kill();
}

void FlowTransition::OnTransitionInComplete() {
    _inEnd.Dispose();
    if (IsActive) {
        IsTransitionActive = false;
        SetInputAllowed(true);
    }
    TransitionInComplete.Raise();
}

void FlowTransition::OnTransitionOutComplete() {
    _outEnd.Dispose();
    if (!IsActive) IsTransitionActive = false;
    TransitionOutComplete.Raise();
    if (IsActive) return;  // shown again meanwhile, perhaps by a listener
    SetInputAllowed(true);
    Object().SetActive(false);
}

void FlowTransition::SetInputAllowed(bool isAllowed) {
    if (_suspendInputDuringTransition && _canvasGroup) _canvasGroup->SetInteractable(isAllowed);
}
