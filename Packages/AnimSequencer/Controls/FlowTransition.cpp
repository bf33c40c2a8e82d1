/*
 * Takes a panel from a request to its completion event. TransitionIn and TransitionOut lead to
 * Begin, which plays the motion and starts Follow, which waits until the motion has stopped and
 * then calls Complete. _isShown holds the direction of the latest request, and _isTransitionActive
 * whether that one is unfinished. Each Begin restarts _run, which cancels the Follow before it.
 */
#include "AnimSequencer/Controls/FlowTransition.h"

#include "Logging/Log.h"
#include "Tasks/Guarded.h"

#include <utility>

#include <fmt/format.h>

void FlowTransition::OnFileRead() {
    for (const auto& sequencer : {_transitionIn, _transitionOut, _transition})
        if (sequencer) sequencer->Settings.ForbidOwnStart();
}

void FlowTransition::OnCreated() {
    if (!_canvasGroup) _canvasGroup = Object().Find<CanvasGroup>();
    if (!_canvasGroup) _canvasGroup = Object().Add<CanvasGroup>();
    _motion = MakeMotion();
    if (_autoCreate) _motion->Create();
}

std::unique_ptr<PanelMotion> FlowTransition::MakeMotion() {
    // The plain motion never plays, so the panel still appears, disappears and raises its events,
    // only without an animation.
    const auto fallBack = [this](std::string_view missing, std::string_view kind) {
        Log::Engine().Warning(
            fmt::format("No {} set for {} {}. Reverting TransitionType to None.", missing, Object().Name, kind));
        return std::make_unique<PanelMotion>();
    };
    switch (_transitionType) {
        case TransitionTypes::None:
            return std::make_unique<PanelMotion>();
        case TransitionTypes::Fade:
            return std::make_unique<FadeMotion>(_canvasGroup, _fadeInDuration, _fadeOutDuration);
        case TransitionTypes::FlowMotion:
            if (!_transitionIn || !_transitionOut) return fallBack("FlowMotion", "transition");
            return std::make_unique<TwoSequencersMotion>(_transitionIn, _transitionOut);
        case TransitionTypes::FlowMotionYoyo:
            if (!_transition) return fallBack("FlowMotion", "solo transition");
            return std::make_unique<YoyoMotion>(_transition);
        case TransitionTypes::FlowChain:
            if (!_chainIn || !_chainOut) return fallBack("FlowChain", "transition");
            return std::make_unique<TwoChainsMotion>(_chainIn, _chainOut);
    }
    throw std::logic_error(fmt::format("TransitionType: '{}' not Implemented", std::to_underlying(_transitionType)));
}

void FlowTransition::OnEnabled() {
    // TransitionIn activates the object and then calls Begin itself; going on from here would
    // start the transition twice.
    if (_isActivating) return;
    if (_isTransitionActive && !_isShown) {  // it was still being hidden when it was disabled
        // Ends the run so that its Follow can't complete the same hide again.
        _run.End();
        return Complete(false);
    }
    if (_isTransitionActive || _appearsWhenSeen || _transitionInOnEnable) return TransitionIn();
    _isShown = true;  // it is simply there
}

void FlowTransition::SetActive(bool active) {
    // During a hide _isShown is already false, so SetActive(false) changes nothing and
    // SetActive(true) turns the panel round.
    const bool isShown = _isShown && Object().IsActiveSelf();  // somebody else may have switched the object off
    if (active != isShown) active ? TransitionIn() : TransitionOut();
}

void FlowTransition::TransitionIn() {
    _isActivating = true;
    Object().SetActive(true);
    _isActivating = false;
    Begin(true);
}

void FlowTransition::TransitionOut() { Begin(false); }

void FlowTransition::Begin(bool isIn) {
    const bool isSeen = Object().IsActive(), isUnderWay = std::exchange(_isTransitionActive, true);
    // Repeating the request under way changes nothing while its motion plays in sight; otherwise
    // it starts afresh.
    if (isUnderWay && isIn == _isShown && isSeen && _motion->IsPlaying(isIn)) return;
    const bool turnsRound = isUnderWay && isIn != _isShown;
    _isShown = isIn;
    _appearsWhenSeen = false;
    SetInputAllowed(false);
    _run.Restart();
    // Taken before any listener can run, so that a Begin nested in Complete cancels this token and
    // the check below sees it.
    const CancelToken run = _run;
    // For example, TransitionOut during a show sets _isShown to false, cuts the show short and
    // calls Complete(true). That raises TransitionInComplete but leaves the transition active and
    // the input blocked, as the hide is still to come.
    if (turnsRound) {
        Guarded([&] { _motion->CutShort(!isIn); }, "The transition of", typeid(*this));
        Complete(!isIn);
        if (run.IsCancelled()) return;  // a listener has begun another transition
    }
    // A panel that nobody can see has nothing to animate, and may not even have been created.
    if (isSeen) Guarded([&] { _motion->Play(isIn); }, "The transition of", typeid(*this));
    Follow(isIn, run).Forget();
}

Task<> FlowTransition::Follow(bool isIn, CancelToken run) {
    while (_motion->IsPlaying(isIn)) co_await NextFrame(run);
    // A show that ended out of sight is remembered, and OnEnabled plays it once the object becomes
    // active.
    _appearsWhenSeen = isIn && !Object().IsActive();
    Complete(isIn);
}

void FlowTransition::OnTransitionInComplete() {
    if (_isShown) {
        _isTransitionActive = false;
        SetInputAllowed(true);
    }
    TransitionInComplete.Raise();
}

void FlowTransition::OnTransitionOutComplete() {
    // Cleared before the event, so a listener that calls TransitionIn begins a new transition
    // instead of cutting this one short.
    if (!_isShown) _isTransitionActive = false;
    TransitionOutComplete.Raise();
    if (_isShown) return;  // shown again meanwhile, perhaps by a listener
    SetInputAllowed(true);
    Object().SetActive(false);
}

void FlowTransition::SetInputAllowed(bool isAllowed) {
    if (_suspendInputDuringTransition && _canvasGroup) _canvasGroup->SetInteractable(isAllowed);
}
