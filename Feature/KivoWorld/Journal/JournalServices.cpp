/*
 * Wires up the journal: one JournalManager serves both of its interfaces, and the "$context" store
 * joins it afterwards.
 */
#include "Composition/Settings/KivoWorldSettings.h"
#include "Flashcards/IVocabularyDeckSource.h"
#include "Injection/Scope.h"
#include "Journal/JournalManager.h"
#include "Journal/WorldContextStore.h"
#include "Loop/Clocks.h"
#include "Quest/IQuestManager.h"
#include "WorldLevel/IWorldLevels.h"
#include "WorldLevel/IWorldScoreManager.h"

void AddJournalServices(Scope& scope, const KivoWorldSettings& settings) {
    scope.RegisterValue(settings.JournalBankJson->ToBank());
    scope.Register<JournalManager>().As<IJournalManager, INarrelVariables>();
    scope.Register<WorldContextStore>(Named<"hourOverride", int>{settings.TimeOfDayHourOverride});
    // Waits for the built scope, because both objects must be resolvable before one can be handed
    // to the other.
    scope.OnBuilt([](Scope& world) { world.Get<IJournalManager>().RegisterStore(&world.Get<WorldContextStore>()); });
}
