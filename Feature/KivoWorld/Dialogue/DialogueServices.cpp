/*
 * Registers the dialogue part of the world in a scope: the signals in one function, the services
 * in the other. DialogueManager asks for a subscriber to the registry's change signal in its
 * constructor, so the signals have to be available wherever the services are.
 */
#include "Composition/Settings/KivoWorldSettings.h"
#include "Dialogue/DialogueCommandDispatcher.h"
#include "Dialogue/DialogueLineLookup.h"
#include "Dialogue/DialogueManager.h"
#include "Dialogue/HintManager.h"
#include "Dialogue/IDialogueFunctionSet.h"
#include "Dialogue/InterfaceStrings.h"
#include "Dialogue/PostDialogueManager.h"
#include "Flashcards/IFlashcardDrillController.h"
#include "Journal/IJournalManager.h"
#include "Language/LanguageManager.h"
#include "Messaging/SignalRows.h"
#include "WorldLevel/IWorldLevelIncreasedPresentationQueue.h"

void AddDialogueSignals(Scope& scope) {
    AddSignals<DialogueStartedSignal, DialogueCompletedSignal, DialogueCancelRequestedSignal, DialogueCanceledSignal>(scope);
    // What a script's commands ask for.
    AddSignals<RetryQuestDialogueSignal, AcceptQuestDialogueSignal, CompleteQuestDialogueSignal, GrantItemDialogueSignal,
               RevokeItemDialogueSignal, PutAwayItemDialogueSignal, LoadSceneCompositionRequestSignal,
               CompleteOnboardingStepDialogueSignal, UiVisibilityDialogueSignal, PointAtDialogueSignal, EndSessionDialogueSignal>(
        scope);
    AddSignals<PostDialogueQuestAcceptedSignal, PostDialogueQuestCompletedSignal, PostDialogueItemGrantedSignal,
               PostDialogueWorldScoreChangedSignal>(scope);
    AddBufferedSignals<PostDialogueQuestListChangedSignal, PostDialogueInventoryListChangedSignal>(scope);
    AddSignals<NarrelProjectAddedSignal, NarrelProjectRemovedSignal, NarrelProjectRegistryChangedSignal>(scope);
}

void AddDialogueServices(Scope& scope, const KivoWorldSettings& settings) {
    scope.Register<NarrelProjectRegistry>().As<INarrelProjectRegistry>();
    // Runs once the scope is built, since it takes the registry and the assets from it. The
    // settings are held by reference and must live until then. A mistake in the strings script
    // throws AssetError from here.
    scope.OnBuilt([&settings](Scope& world) {
        world.Get<INarrelProjectRegistry>().Add(InterfaceStrings::Load(world.Get<Assets>(), settings.UiStringsProject));
    });
    scope.Register<DialogueManager>().As<IDialogueManager>().Eager();
    scope.Register<DialogueCommandDispatcher>();
    scope.Register<DialogueLineLookup>().As<IDialogueLineLookup>();
    scope.Register<PostDialogueManager>().As<IPostDialogueGate>().Eager();
    // HintManager's Start clears all hints, so a payload that is added before it is lost.
    scope.Register<HintManager>().As<IHintManager>().EntryPoint();
}
