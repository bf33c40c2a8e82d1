#pragma once
#include "Dialogue/PostDialogueSignals.h"
#include "Injection/EntryPoints.h"
#include "Messaging/MessageChannel.h"

class IOnboardingSession;
class IReactionManager;
class IUiPointer;
class IUiVisibilityCoordinator;

// Shows the parts of the HUD as the tutorial grants them, and marks the mascot while it has something to say.
class OnboardingUiPresenter final : public IStartable, public Living {
public:
    OnboardingUiPresenter(IOnboardingSession& session, IReactionManager& reactions, IUiPointer& pointer,
                          IUiVisibilityCoordinator& visibility, ISubscriber<PostDialogueQuestListChangedSignal>& questList);
    void Start() override;

private:
    void Refresh();
    void OnQuestListChanged();
    void RefreshTalkIndicator();

    IOnboardingSession& _session;
    IReactionManager& _reactions;
    IUiPointer& _pointer;
    IUiVisibilityCoordinator& _visibility;
    bool _isTalkIndicatorShown = false;
};
