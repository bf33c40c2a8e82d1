/*
 * Points at a piece of the interface after a quest is accepted or an item is granted, if the
 * current step defines a cue for it. Quest cues show at once, while item cues first wait for the
 * camera and then check again that nothing has moved on. The step and target of the cue on display
 * are remembered, so that a session change or an unloading scene can take it down.
 */
#include "Onboarding/OnboardingQuestGuidancePresenter.h"

#include "Camera/ICameraController.h"
#include "Onboarding/Flow/OnboardingFlowDefinition.h"
#include "Onboarding/IOnboardingSession.h"
#include "Scenes/ISceneCompositionManager.h"
#include "UI/Guidance/IUiPointer.h"

OnboardingQuestGuidancePresenter::OnboardingQuestGuidancePresenter(IOnboardingSession& session, IUiPointer& pointer,
                                                                   const ISceneCompositionManager& scenes,
                                                                   const ICameraController& camera, CancelSource& activity,
                                                                   ISubscriber<PostDialogueQuestAcceptedSignal>& questAccepted,
                                                                   ISubscriber<PostDialogueItemGrantedSignal>& itemGranted,
                                                                   ISubscriber<SceneUnloadingSignal>& sceneUnloading)
    : _session(session), _pointer(pointer), _scenes(scenes), _camera(camera) {
    questAccepted.Subscribe(*this, [this](const auto& signal) { OnQuestAccepted(signal.Definition.QuestKey); });
    itemGranted.Subscribe(*this, [this, activity](const auto&) { ShowItemCueAsync(activity).Forget(); });
    sceneUnloading.Subscribe(*this, [this](const auto&) { DismissCue(); });
}

void OnboardingQuestGuidancePresenter::Start() {
    _session.Changed.Subscribe(*this, [this] {
        // With no cue on display the remembered key is empty, which matches no step, and the
        // dismissal then does nothing.
        if (!IsAtStep(_cueStepKey)) DismissCue();
    });
}

void OnboardingQuestGuidancePresenter::OnQuestAccepted(const std::string& questKey) {
    // The lookup can be dereferenced before the active check because StepKey falls back to the
    // flow's first step when the stored one is unknown.
    const auto& cue = _session.Flow().Get(_session.StepKey())->QuestAcceptanceCue;
    if (!_session.IsActive() || !cue || cue->QuestKey != questKey) return;
    // A cue refused here is dropped, not kept for after the transition.
    if (_scenes.CurrentSceneId() == SceneId::Overworld && !_scenes.IsTransitioning()) ShowCue(cue->Target);
}

Task<> OnboardingQuestGuidancePresenter::ShowItemCueAsync(CancelToken token) {
    // Step, target and scene are copied before the first wait, since the session and the scenes
    // may change while this is suspended.
    const auto step = _session.StepKey();
    const auto target = _session.Flow().Get(step)->ItemGrantedCue;
    if (!_session.IsActive() || target == UiElement::None || _scenes.IsTransitioning()) co_return;
    const auto scene = _scenes.CurrentSceneId();
    co_await NextFrame(token);  // the camera's way back from the close-up has yet to begin
    co_await WaitUntil([this] { return !_camera.IsTransitioning(); }, token);
    // If the learner has moved from one step to the next during the wait, the cue belongs to the
    // past and is not shown.
    if (IsAtStep(step) && _scenes.CurrentSceneId() == scene && !_scenes.IsTransitioning()) ShowCue(target);
}

bool OnboardingQuestGuidancePresenter::IsAtStep(const std::string& stepKey) const {
    return _session.IsActive() && _session.StepKey() == stepKey;
}

void OnboardingQuestGuidancePresenter::ShowCue(UiElement target) {
    _cueStepKey = _session.StepKey();
    _cueTarget = target;
    _pointer.PointAt(target);
}

void OnboardingQuestGuidancePresenter::DismissCue() {
    const auto target = std::exchange(_cueTarget, UiElement::None);
    _cueStepKey.clear();
    // The pointer is shared, so it is dismissed only if it still points at this cue's target; what
    // somebody else has pointed at since stays.
    if (target != UiElement::None && _pointer.Target() == target) _pointer.Dismiss();
}
