/*
 * Sets up a card of nested layers and changes its look by style classes and inline styles. The
 * constructor gives the layers their classes, Present puts a word on the card and shows it, and
 * ResetCard brings a used card back to its hidden, blank state.
 */
#include "UI/Flashcards/FlashcardWorldCardElement.h"

#include "UI/VisualElementExtensions.h"

FlashcardWorldCardElement::FlashcardWorldCardElement() {
    AddClass("flashcard-deck-panel");
    Control->AddClass("card-animation-control");
    Squash->AddClass("squash-control");
    for (const char* name : {"flashcard", "card-body"}) _face->AddClass(name);
    for (const char* name : {"flashcard__label", "text-h1"}) Label->AddClass(name);
    SetPickingModeRecursive(*this, PickingMode::Ignore);
}

void FlashcardWorldCardElement::Present(const std::string& text) {
    SetText(text);
    SetDisplayed(true);
}

void FlashcardWorldCardElement::ResetCard() {
    SetDisplayed(false);
    Mark("correct", false);
    // This takes off the incorrect mark as well, so only the correct one needs a line of its own.
    ShowFront("");
    Control->Clear<&Style::Translate>();
    Control->Clear<&Style::Scale>();
    Squash->Clear<&Style::Scale>();
    AnchorSquashToBottom(false);
    Label->Clear<&Style::Translate>();
}

void FlashcardWorldCardElement::ShowFront(const std::string& text) {
    Mark("incorrect", false);
    SetText(text);
}

void FlashcardWorldCardElement::AnchorSquashToBottom(bool anchored) {
    // Halfway across and all the way down: a scaled squash then keeps its lower edge in place.
    if (anchored)
        Squash->Set<&Style::TransformOrigin>(StylePoint(Percent(50), Percent(100)));
    else
        Squash->Clear<&Style::TransformOrigin>();
}

void FlashcardWorldCardElement::Mark(const std::string& verdict, bool isOn) {
    _face->EnableClass("flashcard--" + verdict, isOn);
    Label->EnableClass("flashcard__label--" + verdict, isOn);
}
