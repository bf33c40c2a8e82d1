/*
 * Registers the signals and services of the flashcard drill in a scope, binding each
 * implementation to the interface that its users ask for.
 */
#include "Audio/ISfxManager.h"
#include "Bridge/EngioBridge.h"
#include "Composition/Settings/KivoWorldSettings.h"
#include "Flashcards/FlashcardDrillController.h"
#include "Flashcards/Grading/BridgeSpeechLexemeGrader.h"
#include "Flashcards/KeywordVocabularyDeckSource.h"
#include "Language/LanguageManager.h"
#include "Messaging/SignalRows.h"
#include "Npc/INpcManager.h"
#include "Speaking/Capture/ISpeakingTranscriptProvider.h"

void AddFlashcardSignals(Scope& scope) {
    AddSignals<FlashcardDrillStartedSignal, FlashcardDrillCompletedSignal, FlashcardSkipRequestedSignal,
               FlashcardMicToggleRequestedSignal, FlashcardDrillMicStateChangedSignal>(scope);
}

void AddFlashcardServices(Scope& scope, const KivoWorldSettings& settings) {
    scope.Register<KeywordVocabularyDeckSource>().As<IVocabularyDeckSource>();
    scope.Register<BridgeSpeechLexemeGrader>().As<ISpeechLexemeGrader>();
    // The sound comes from the settings. Its tag and type must match the constructor parameter of
    // the controller, or the value has no parameter to go to.
    scope.Register<FlashcardDrillController>(Named<"correctAnswerSfx", Asset<SfxAsset>>{settings.CorrectAnswerSfx})
        .As<IFlashcardDrillController>()
        .EntryPoint();
}
