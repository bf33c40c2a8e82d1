/*
 * Turns the signals of a flashcard drill into what the dialogue screen shows, and button presses
 * into requests. A started signal shows the label and wires the borrowed speaking view; a
 * completed one undoes both. The view may be absent, in which case only the label is shown.
 */
#include "UI/Dialogue/Screen/FlashcardRoundControls.h"

#include "Dialogue/IDialogueLineLookup.h"
#include "Dialogue/NarrelContent.h"
#include "Foundation/KivoWorldLog.h"
#include "Language/LanguageDialogueFunctions.h"
#include "UI/Flashcards/FlashcardRoundLabelView.h"
#include "UI/Speaking/SpeakingVectaView.h"

void FlashcardRoundControls::Construct(ISubscriber<FlashcardDrillStartedSignal>& started,
                                       ISubscriber<FlashcardDrillCompletedSignal>& completed,
                                       ISubscriber<FlashcardDrillMicStateChangedSignal>& micStateChanged,
                                       IPublisher<FlashcardSkipRequestedSignal>& skipRequested,
                                       IPublisher<FlashcardMicToggleRequestedSignal>& micToggleRequested,
                                       IDialogueLineLookup& lines, ILanguageManager& languages) {
    _skipRequested = &skipRequested;
    _micToggleRequested = &micToggleRequested;
    _lines = &lines;
    _languages = &languages;

    started.Subscribe(*this, [this](const auto& signal) { HandleFlashcardDrillStarted(signal.Translate); });
    completed.Subscribe(*this, [this](const auto&) { HandleFlashcardDrillCompleted(); });
    micStateChanged.Subscribe(*this, [this](const auto& signal) {
        // The state isn't kept, so a change that comes while no view is set is lost.
        if (_speakingView) _speakingView->SetState(signal.State);
    });
}

void FlashcardRoundControls::SetSpeakingView(Ref<SpeakingVectaView> view) {
    // The old view's buttons must not publish requests any more. The new view is wired only by the
    // next started signal.
    _wiredButtons.End();
    _speakingView = std::move(view);
}

void FlashcardRoundControls::HandleFlashcardDrillStarted(bool translate) {
    // A missing label text doesn't stop the round; the buttons are still set up.
    if (const auto label = TryGetRoundLabelText(translate)) _flashcardRoundLabelView->Show(*label);
    if (!_speakingView) return;
    // The button subscriptions have a lifetime of their own, as they end with the round while this
    // component lives on. It has to run again before anything subscribes with it.
    _wiredButtons.Restart();
    _speakingView->SkipClicked.Subscribe(_wiredButtons, [this] { _skipRequested->Publish({}); });
    _speakingView->MicClicked.Subscribe(_wiredButtons, [this] { _micToggleRequested->Publish({}); });
    _speakingView->SetSkipButtonVisible(true);
    _speakingView->Show();
}

void FlashcardRoundControls::HandleFlashcardDrillCompleted() {
    _wiredButtons.End();
    _flashcardRoundLabelView->Hide();
    if (_speakingView) _speakingView->Hide();
}

std::optional<std::string> FlashcardRoundControls::TryGetRoundLabelText(bool translate) const {
    const std::string lineId = translate ? "flashcard_label_translate" : "flashcard_label_repeat";
    LocalizedDialogueLine line;
    if (!_lines->TryGetLocalizedLine(lineId, line) || line.Text.empty()) {
        KivoWorldLog.Error("Flashcard round label line '" + lineId + "' is missing or empty");
        return std::nullopt;
    }
    if (!translate) return line.Text;
    // Only the translate label gets the learning language filled in; the repeat label is returned
    // as written.
    return NarrelContent::ApplySubstitutions(line.Text, {LanguageDialogueFunctions(*_languages, *_lines).LearningLanguage()});
}
