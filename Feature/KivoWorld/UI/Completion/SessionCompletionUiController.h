/*
 * Declares the presenter that the quest-completion queue calls, with the snapshot it needs to undo
 * its own changes. Construct supplies the services, OnStarted joins the queue and OnDestroyed
 * leaves it, so Construct must come before OnStarted.
 */
#pragma once
#include "Audio/IAudioLaneManager.h"
#include "Camera/SessionCompletionCameraBehaviour.h"
#include "Dialogue/IDialogueLineLookup.h"
#include "Messaging/MessageChannel.h"
#include "Npc/NpcSignals.h"
#include "Session/IQuestCompletePresentationQueue.h"
#include "Session/SessionSignals.h"
#include "UI/Completion/SessionCompletionView.h"
#include "UI/Guidance/IUiVisibilityCoordinator.h"

#include <array>

// The whole town celebrates the end of the day's tasks.
class SessionCompletionUiController final : public Component, public ISessionCompletionPresenter {
public:
    // Keeps the addresses of the services, which must outlive this component.
    void Construct(IDialogueLineLookup& lineLookup, IQuestCompletePresentationQueue& questCompletePresentationQueue,
                   IMusicManager& musicManager, IAmbienceManager& ambienceManager, IUiVisibilityCoordinator& uiVisibility,
                   const CancelSource& activity, IPublisher<NpcCelebrationChangedSignal>& npcCelebration,
                   IPublisher<SessionQuitRequestedSignal>& quitRequests);

    // A real one keeps the screen until it is cancelled.
    Task<> PresentAsync(CancelToken token, bool preview) override;

protected:
    void OnStarted() override;
    void OnDestroyed() override;

private:
    // Remember reads and PlayCelebrationAsync hides this same list, so an element added here is
    // also restored.
    static constexpr std::array HiddenElements{UiElement::Hud, UiElement::WorldInteraction, UiElement::QuestButton,
                                               UiElement::PoiMarkers};
    // How things were before the celebration.
    struct Before {
        // When empty, nothing was playing, and the restore stops the music instead of starting
        // any.
        Asset<MusicAsset> Music;
        Asset<AmbienceAsset> Ambience;
        // One entry for each of HiddenElements, with its earlier visibility.
        std::vector<UiVisibilityChangedSignal> Visibility;
    };

    Before Remember() const;
    Task<> PlayCelebrationAsync(CancelToken token);
    void StopAudio(float fadeSeconds);
    void RestorePresentation(const Before& before);

    Ref<SessionCompletionView> _view;
    // May be left unset; the celebration then plays without a camera move.
    Ref<SessionCompletionCameraBehaviour> _completionCamera;
    Asset<MusicAsset> _music;
    // Serves the start of the celebration music, the fade under the curtain and the return of the
    // earlier audio.
    float _musicFadeSeconds = 1;

    IDialogueLineLookup* _lineLookup = nullptr;
    IQuestCompletePresentationQueue* _questCompletePresentationQueue = nullptr;
    IMusicManager* _musicManager = nullptr;
    IAmbienceManager* _ambienceManager = nullptr;
    IUiVisibilityCoordinator* _uiVisibility = nullptr;
    IPublisher<NpcCelebrationChangedSignal>* _npcCelebration = nullptr;
    IPublisher<SessionQuitRequestedSignal>* _quitRequests = nullptr;
    // Once cancelled, the earlier presentation is no longer restored.
    CancelToken _activity;

public:
    using Serialised = Members<SessionCompletionUiController, &SessionCompletionUiController::_view,
                               &SessionCompletionUiController::_completionCamera, &SessionCompletionUiController::_music,
                               &SessionCompletionUiController::_musicFadeSeconds>;
};
