/*
 * Registers the tutorial's services in the scope and decides which of them exist from the
 * settings. The session is the centre: the others receive it by its interface and follow its
 * changes or ask it for the current step. Some run by themselves as entry points, others answer
 * when asked through an interface.
 */
#include "Camera/ICameraController.h"
#include "Composition/Settings/KivoWorldSettings.h"
#include "Content/DailyContentLoader.h"
#include "Identity/IEmbeddedIdentityService.h"
#include "Identity/IUserCredentialsStore.h"
#include "Injection/Scope.h"
#include "Journal/IJournalManager.h"
#include "Npc/INpcManager.h"
#include "Onboarding/DevOnboardingScoreSimulator.h"
#include "Onboarding/OnboardingDebugSettings.h"
#include "Onboarding/OnboardingDialogueCoordinator.h"
#include "Onboarding/OnboardingLocatorDirectory.h"
#include "Onboarding/OnboardingNpcFilter.h"
#include "Onboarding/OnboardingQuestGuidancePresenter.h"
#include "Onboarding/OnboardingQuestHold.h"
#include "Onboarding/OnboardingSession.h"
#include "Onboarding/OnboardingStepActionService.h"
#include "Onboarding/OnboardingUiPresenter.h"
#include "Onboarding/OnboardingUnlockHold.h"
#include "Quest/IQuestManager.h"
#include "Reactions/IReactionManager.h"
#include "Scenes/ISceneCompositionManager.h"
#include "Tracking/IKivoWorldTrackingCoordinator.h"
#include "UI/Guidance/IUiPointer.h"
#include "UI/Guidance/IUiVisibilityCoordinator.h"
#include "WorldLevel/IWorldLevelIncreasedPresentationQueue.h"
#include "WorldLevel/IWorldScoreManager.h"

void AddOnboardingServices(Scope& scope, const KivoWorldSettings& settings) {
    // The settings go in as values because the session, the step action service and the locator
    // directory take them as constructor arguments.
    scope.RegisterValue(settings.OnboardingDebug);
    scope.RegisterValue(settings.OnboardingLocatorOverrides);
    scope.Register<OnboardingSession>().As<IOnboardingSession>().EntryPoint();
    scope.Register<OnboardingStepActionService>().EntryPoint();
    // No interface leads to this one, and its constructor is what places the hold on the quests.
    // It therefore has to be built eagerly, without waiting for someone to ask for it.
    scope.Register<OnboardingQuestHold>().Eager();
    scope.Register<OnboardingLocatorDirectory>().As<IOnboardingLocatorDirectory>();
    scope.Register<OnboardingNpcFilter>().As<IOnboardingNpcFilter>();
    scope.Register<OnboardingUnlockHold>().As<IUnlockPresentationHold>();
    // The simulator exists only when the tutorial is forced by the debug settings.
    if (settings.OnboardingDebug.ForceOnboarding()) scope.Register<DevOnboardingScoreSimulator>().EntryPoint();
    scope.Register<OnboardingUiPresenter>().EntryPoint();
    scope.Register<OnboardingQuestGuidancePresenter>().EntryPoint();
    scope.Register<OnboardingDialogueCoordinator>().As<IOnboardingDialogueCoordinator>().EntryPoint();
}
