/*
 * Declares the presenter that links quest and item signals to the interface pointer. Signals lead
 * to ShowCue, directly or after a wait, and DismissCue undoes it; both work on the same remembered
 * step and target.
 */
#pragma once
#include "Dialogue/PostDialogueSignals.h"
#include "Injection/EntryPoints.h"
#include "Messaging/MessageChannel.h"
#include "Scenes/SceneSignals.h"
#include "Tasks/Task.h"
#include "UI/Guidance/UiElement.h"

class ICameraController;
class IOnboardingSession;
class ISceneCompositionManager;
class IUiPointer;

// Points the way after a quest was accepted or an item received, until the step or the scene changes.
class OnboardingQuestGuidancePresenter final : public IStartable, public Living {
public:
    OnboardingQuestGuidancePresenter(IOnboardingSession& session, IUiPointer& pointer, const ISceneCompositionManager& scenes,
                                     const ICameraController& camera, CancelSource& activity,
                                     ISubscriber<PostDialogueQuestAcceptedSignal>& questAccepted,
                                     ISubscriber<PostDialogueItemGrantedSignal>& itemGranted,
                                     ISubscriber<SceneUnloadingSignal>& sceneUnloading);
    // Subscribes to session changes; the signal channels are already subscribed to in the
    // constructor.
    void Start() override;

private:
    void OnQuestAccepted(const std::string& questKey);
    // Runs over several frames and stops with the token, so its conditions are checked both before
    // and after the wait.
    Task<> ShowItemCueAsync(CancelToken token);
    bool IsAtStep(const std::string& stepKey) const;
    void ShowCue(UiElement target);
    void DismissCue();

    IOnboardingSession& _session;
    IUiPointer& _pointer;
    const ISceneCompositionManager& _scenes;
    const ICameraController& _camera;
    // Set and cleared together with the target: an empty key and None mean that no cue is on
    // display.
    std::string _cueStepKey;
    UiElement _cueTarget = UiElement::None;
};
