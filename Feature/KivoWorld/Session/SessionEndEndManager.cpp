/*
 * Carries a quit request through to the host. The request either opens the survey, whose
 * completion signal resumes the leave, or starts the leave at once. Leaving fades the sound, on an
 * iPhone also hands over the session record, and ends in ExitSession unless it was cancelled.
 */
#include "Session/SessionEndEndManager.h"

#include "Bridge/EngioBridge.h"
#include "Environment/HostPlatform.h"
#include "Foundation/FeatureGates.h"
#include "Foundation/KivoWorldLog.h"
#include "Session/SessionProgressExtensions.h"
#include "WorldLevel/IWorldLevelIncreasedPresentationQueue.h"

void SessionEndEndManager::Start() {
    _quitRequests.Subscribe(*this, [this](const auto& request) { OnQuitRequested(request); });
    _surveyCompleted.Subscribe(*this, [this](const auto&) { LeaveSession(); });
    _questCompleted.Subscribe(
        *this, [this](const auto& completed) { _questsCompletedThisSession.push_back(completed.Definition.QuestInstanceId); });
}

void SessionEndEndManager::OnQuitRequested(const SessionQuitRequestedSignal& request) {
    _audioAlreadyFaded = request.AudioAlreadyFaded;
    // Both conditions must hold: with one completed quest the learner leaves directly, with two
    // the feature gate decides.
    const bool isSurveyDue = _questsCompletedThisSession.size() >= NumQuestsToCompleteForDifficultyTracker &&
                             _featureGates.IsEnabled(KivoWorldFeatureGates::DifficultySurvey);
    if (!isSurveyDue) return LeaveSession();
    _showSurvey.Publish({_questsCompletedThisSession});
}

void SessionEndEndManager::LeaveSession() {
    // The flag is set before the coroutine starts, so a second request during the fade does
    // nothing.
    if (!std::exchange(_exitRequested, true)) LeaveAsync().Forget();
}

void SessionEndEndManager::ExitSession() {
    _exitRequested = true;
    _bridge.Native().OnSessionCompleted(nullptr, nullptr);
}

Task<> SessionEndEndManager::LeaveAsync() {
    // Either the activity or the presentations can call the leave off.
    const CancelSource leaving({_activity, _presentations.PresentationToken()});
    try {
        leaving.ThrowIfCancelled();
        co_await FadeAudioAsync(leaving);
        // The result is ignored on purpose: a record the host refuses doesn't hold up the exit.
        if (_platform.IsIPhone()) co_await SessionProgressExtensions::TryCompleteNativeSessionAsync(_progress, _bridge, leaving);
    } catch (const std::exception& failure) {
        // No failure may keep the learner in the world.
        if (!leaving.IsCancelled()) KivoWorldLog.Exception(failure);
    }
    // Checked after the catch so that it covers a cancellation that was thrown as well as one that
    // came after the last wait. Clearing the flag lets a later request try again.
    if (leaving.IsCancelled())
        _exitRequested = false;
    else
        ExitSession();
}

// A learner who has done nothing isn't kept waiting.
Task<> SessionEndEndManager::FadeAudioAsync(CancelToken token) {
    // Even after an earlier fade, music or ambience may be current again and need fading. If the
    // fade was done and neither is current, there is nothing to wait for.
    const bool isAudible = !_audioAlreadyFaded || _music.Current() || _ambience.Current();
    if (!isAudible || !_progress.TryGetNativeSessionEnd()) co_return;
    _music.Stop(LeaveFadeSeconds);
    _ambience.Stop(LeaveFadeSeconds);
    co_await Delay(LeaveFadeSeconds, token, Clock::Real);
}
