/*
 * Plays the title and curtain as one awaitable sequence driven by style classes. PlayAsync resets
 * the overlay and shows it, CelebrateAsync brings the title in and waits for its pop, and
 * FadeOutAsync waits for the curtain. Two completions turn the end events subscribed in Bind into
 * something those steps can await.
 */
#include "UI/Completion/SessionCompletionView.h"

#include "Common/Errors.h"
#include "Tasks/Finally.h"
#include "UI/Components/AnimatedTitle.h"

namespace {

constexpr auto CompletionStartedClass = "session-completion--started", CompletionExitingClass = "session-completion--exiting";

}  // namespace

void SessionCompletionView::Bind(Element& root) {
    _overlay = MandatoryQ(root, "session-completion-overlay");
    _title = MandatoryQ<AnimatedTitle>(root, "session-completion-title");
    _curtain = MandatoryQ(root, "session-completion-curtain");
    _title->PopAnimationEnded.Subscribe(*this, [this] { _popCompletion.Complete(); });
    _curtain->On<TransitionEndEvent>(*this, [this](const TransitionEndEvent& ended) {
        // Ends that come from other elements must not count as the curtain's.
        if (ended.Target == _curtain.get()) _fadeCompletion.Complete();
    });
}

void SessionCompletionView::OnDisabled() {
    // A disabled view may never get its end events, so both waits are cancelled rather than left
    // hanging.
    _popCompletion.Cancel();
    _fadeCompletion.Cancel();
}

Task<> SessionCompletionView::PlayAsync(std::string title, CancelToken token) {
    token.ThrowIfCancelled();
    if (_isPlaying) throw InvalidOperation("Session completion is already playing");
    _isPlaying = true;
    const Finally done([this] { _isPlaying = false; });

    EnsureBound();
    // The last run leaves both classes on, since the curtain stays; they go before the overlay is
    // shown again.
    _overlay->RemoveClass(CompletionStartedClass);
    _overlay->RemoveClass(CompletionExitingClass);
    _title->SetText(title);
    _overlay->SetDisplayed(true);
    co_await NextFrame(token);  // transitions need a frame to start from

    co_await CelebrateAsync(token);
    co_await FadeOutAsync(token);
}

Task<> SessionCompletionView::CelebrateAsync(CancelToken token) {
    // With 0.75 and 3.8 the title enters at 0.75 s, waits 3.05 s more and pops at 3.8 s. A title
    // delay above the pop delay is cut to it, so the second wait is never negative.
    const float titleDelay = std::min(_titleDelaySeconds, _popDelaySeconds);
    _overlay->AddClass(CompletionStartedClass);
    co_await Delay(titleDelay, token, Clock::Unscaled);
    _title->SetPhase(AnimatedTitle::Phase::Entering);
    co_await Delay(_popDelaySeconds - titleDelay, token, Clock::Unscaled);

    // Renewed before the phase changes, so that an earlier pop cannot satisfy this wait.
    _popCompletion = {};
    _title->SetPhase(AnimatedTitle::Phase::Popping);
    co_await _popCompletion.Result().Later(token);
}

Task<> SessionCompletionView::FadeOutAsync(CancelToken token) {
    _fadeCompletion = {};
    _title->SetPhase(AnimatedTitle::Phase::Exiting);
    _overlay->AddClass(CompletionExitingClass);
    FadeStarted.Raise();
    co_await _fadeCompletion.Result().Later(token);
    FadeEnded.Raise();
}

void SessionCompletionView::Hide() {
    if (IsBound()) _overlay->SetDisplayed(false);
}
