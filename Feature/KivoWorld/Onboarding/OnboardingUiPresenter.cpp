/*
 * Keeps the HUD in step with the onboarding session. Each session change reruns Refresh, which
 * works out the visibility of two elements, the pointer and the talk indicator from the session
 * alone. The session is followed from Start on, while quest list changes are heard as soon as the
 * presenter is constructed. Both paths end in RefreshTalkIndicator, the one place that remembers
 * what was shown last.
 */
#include "Onboarding/OnboardingUiPresenter.h"

#include "Onboarding/Flow/OnboardingFlowDefinition.h"
#include "Onboarding/IOnboardingSession.h"
#include "Reactions/IReactionManager.h"
#include "UI/Guidance/IUiPointer.h"
#include "UI/Guidance/IUiVisibilityCoordinator.h"

#include <algorithm>

OnboardingUiPresenter::OnboardingUiPresenter(IOnboardingSession& session, IReactionManager& reactions, IUiPointer& pointer,
                                             IUiVisibilityCoordinator& visibility,
                                             ISubscriber<PostDialogueQuestListChangedSignal>& questList)
    : _session(session), _reactions(reactions), _pointer(pointer), _visibility(visibility) {
    questList.Subscribe(*this, [this](const auto&) { OnQuestListChanged(); });
}

void OnboardingUiPresenter::Start() {
    _session.Changed.Subscribe(*this, [this] { Refresh(); });
    Refresh();
}

void OnboardingUiPresenter::Refresh() {
    _visibility.SetVisible(UiElement::WorldLevelBar, !_session.Withholds(OnboardingCapability::WorldLevelBar));
    _visibility.SetVisible(UiElement::QuestButton, !_session.Withholds(OnboardingCapability::QuestButton));
    if (!_session.IsActive()) _pointer.Dismiss();
    RefreshTalkIndicator();
}

// Who has completed a quest needn't be shown where to find one.
void OnboardingUiPresenter::OnQuestListChanged() {
    const auto isCompleted = [this](const std::string& quest) { return _session.IsQuestCompleted(quest); };
    if (_pointer.Target() == UiElement::QuestButton && std::ranges::any_of(_session.Flow().QuestKeys(), isCompleted))
        _pointer.Dismiss();
    RefreshTalkIndicator();
}

void OnboardingUiPresenter::RefreshTalkIndicator() {
    const bool isWanted = _session.KivoHasSomethingToSay();
    // The exchange stores the new value and returns the old one, so the manager is called on a
    // flip alone: wanted true, true, false makes two calls.
    if (std::exchange(_isTalkIndicatorShown, isWanted) != isWanted) _reactions.SetTalkIndicator(NpcKey::Kivo, isWanted);
}
