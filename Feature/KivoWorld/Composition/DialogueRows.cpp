/*
 * Registers the journal, the language and dialogue services and the signals of the dialogue
 * runtime in one scope. Nothing is started by hand here: these are rows, and the scope creates the
 * objects from them.
 */
#include "Composition/DialogueRows.h"

#include "Dialogue/DialogueCommandDispatcher.h"
#include "Dialogue/DialogueLineLookup.h"
#include "Dialogue/DialogueManager.h"
#include "Dialogue/HintManager.h"
#include "Dialogue/NarrelProjectRegistry.h"
#include "Flashcards/IFlashcardDrillController.h"
#include "Inventory/IInventoryManager.h"
#include "Inventory/InventoryDialogueFunctions.h"
#include "Journal/JournalManager.h"
#include "Language/LanguageDialogueFunctions.h"
#include "Language/LanguageManager.h"
#include "Messaging/SignalRows.h"
#include "Npc/NpcDisplayNames.h"
#include "Npc/NpcRegistry.h"
#include "PlayerState/IPlayerStateReader.h"

void AddJournalAndDialogue(Scope& scope) {
    // The journal also serves as the store of dialogue variables, so both interfaces lead to this
    // one row.
    scope.Register<JournalManager>().As<IJournalManager, INarrelVariables>();
    scope.Register<LanguageManager>().As<ILanguageManager, ILanguageDebug>();
    scope.Register<NarrelProjectRegistry>().As<INarrelProjectRegistry>();
    scope.Register<DialogueManager>().As<IDialogueManager>();
    // Has no interface, so whoever needs the dispatcher asks for the class itself.
    scope.Register<DialogueCommandDispatcher>();
    scope.Register<DialogueLineLookup>().As<IDialogueLineLookup>();
    // This row and the next share one interface. A further set of dialogue functions would be
    // another row of the same kind, with no change to these.
    scope.Register<LanguageDialogueFunctions>().As<IDialogueFunctionSet>();
    scope.Register<InventoryDialogueFunctions>().As<IDialogueFunctionSet>();
    scope.Register<NpcDisplayNames>().As<INpcDisplayNames>();
    scope.Register<HintManager>().As<IHintManager>().EntryPoint();

    // Signals are listed by type, so a new dialogue signal needs its place in this list too.
    AddSignals<NarrelProjectAddedSignal, NarrelProjectRemovedSignal, NarrelProjectRegistryChangedSignal,
               AcceptQuestDialogueSignal, CompleteQuestDialogueSignal, RetryQuestDialogueSignal,
               CompleteOnboardingStepDialogueSignal, GrantItemDialogueSignal, RevokeItemDialogueSignal, PutAwayItemDialogueSignal,
               PointAtDialogueSignal, UiVisibilityDialogueSignal, LoadSceneCompositionRequestSignal, EndSessionDialogueSignal>(
        scope);
}
