/*
 * Shows a text in a label by switching its whole document on, and hides it again. It starts
 * hidden, and picking is off for the entire tree, so taps pass through.
 */
#include "UI/Flashcards/FlashcardRoundLabelView.h"

#include "Elements/Document.h"
#include "Elements/LabelElement.h"
#include "Scene/SceneObject.h"
#include "UI/VisualElementExtensions.h"

void FlashcardRoundLabelView::OnCreated() {
    _root = Object().Find<Document>()->Root().shared_from_this();
    _label = MandatoryQ<LabelElement>(*_root, "round-label");
    SetPickingModeRecursive(*_root, PickingMode::Ignore);
    Hide();
}

void FlashcardRoundLabelView::Show(const std::string& text) {
    _label->SetText(text);
    _root->SetDisplayed(true);
}

void FlashcardRoundLabelView::Hide() { _root->SetDisplayed(false); }
