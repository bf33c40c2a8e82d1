/*
 * Runs the end-of-session celebration and puts the screen back afterwards. PresentAsync notes the
 * audio and visibility, then hides the HUD elements and starts the music, the townspeople and the
 * camera while the view plays its title. The view's FadeStarted event fades the audio under the
 * curtain. A preview then ends and is undone, while a real run asks for the session to quit and
 * holds the curtain until it is cancelled.
 */
#include "UI/Completion/SessionCompletionUiController.h"

#include "Tasks/Finally.h"
#include "Tasks/WhenAll.h"

void SessionCompletionUiController::Construct(IDialogueLineLookup& lineLookup,
                                              IQuestCompletePresentationQueue& questCompletePresentationQueue,
                                              IMusicManager& musicManager, IAmbienceManager& ambienceManager,
                                              IUiVisibilityCoordinator& uiVisibility, const CancelSource& activity,
                                              IPublisher<NpcCelebrationChangedSignal>& npcCelebration,
                                              IPublisher<SessionQuitRequestedSignal>& quitRequests) {
    _lineLookup = &lineLookup;
    _questCompletePresentationQueue = &questCompletePresentationQueue;
    _musicManager = &musicManager;
    _ambienceManager = &ambienceManager;
    _uiVisibility = &uiVisibility;
    _activity = activity;
    _npcCelebration = &npcCelebration;
    _quitRequests = &quitRequests;
}

void SessionCompletionUiController::OnStarted() {
    _view->FadeStarted.Subscribe(*this, [this] { StopAudio(_musicFadeSeconds); });
    _questCompletePresentationQueue->Register(*this);
}

void SessionCompletionUiController::OnDestroyed() {
    // The queue pointer is null until Construct has run, so a controller destroyed before that has
    // nothing to unregister.
    if (IsConstructed()) _questCompletePresentationQueue->Unregister(*this);
}

Task<> SessionCompletionUiController::PresentAsync(CancelToken token, bool preview) {
    const CancelSource linked({token, Ended()});
    linked.ThrowIfCancelled();
    // Remember runs here, before the celebration changes anything. The restore runs on every way
    // out, be it a finished preview, a cancellation or an exception, but is skipped once the
    // activity itself is cancelled.
    const Finally restore([this, before = Remember()] {
        if (!_activity.IsCancelled()) RestorePresentation(before);
    });
    co_await PlayCelebrationAsync(linked);
    if (preview) co_return;
    _quitRequests->Publish({.AudioAlreadyFaded = true});
    // Returning here would trigger the restore and lift the curtain before the session has gone.
    co_await UntilCancelled(linked);
}

SessionCompletionUiController::Before SessionCompletionUiController::Remember() const {
    Before before{_musicManager->Current(), _ambienceManager->Current(), {}};
    for (const UiElement element : HiddenElements) before.Visibility.push_back({element, _uiVisibility->IsVisible(element)});
    return before;
}

Task<> SessionCompletionUiController::PlayCelebrationAsync(CancelToken token) {
    for (const UiElement element : HiddenElements) _uiVisibility->SetVisible(element, false);
    _musicManager->Play(_music, _musicFadeSeconds);
    _npcCelebration->Publish({true});
    if (_completionCamera) _completionCamera->Play();

    LocalizedDialogueLine title;
    const bool hasTitle = _lineLookup->TryGetLocalizedLine("session_tasks_complete", title);
    co_await _view->PlayAsync(hasTitle ? title.Text : "Nice work!", token);

    token.ThrowIfCancelled();
    // The fade began with the curtain; this ends whatever is still sounding.
    StopAudio(0);
    _npcCelebration->Publish({false});
}

void SessionCompletionUiController::StopAudio(float fadeSeconds) {
    _musicManager->Stop(fadeSeconds);
    _ambienceManager->Stop(fadeSeconds);
}

void SessionCompletionUiController::RestorePresentation(const Before& before) {
    // Repeats the message after a completed run, but a run cancelled midway has not sent it yet.
    _npcCelebration->Publish({false});
    // An element that was already hidden before the celebration stays hidden.
    for (const auto& [element, wasVisible] : before.Visibility) _uiVisibility->SetVisible(element, wasVisible);
    if (_view) _view->Hide();
    if (_completionCamera) _completionCamera->ResetCamera();

    if (before.Music)
        _musicManager->Play(before.Music, _musicFadeSeconds);
    else
        _musicManager->Stop(_musicFadeSeconds);
    // Ambience that is already current is left alone, so it does not start afresh.
    if (before.Ambience && before.Ambience != _ambienceManager->Current())
        _ambienceManager->Play(before.Ambience, _musicFadeSeconds);
}
