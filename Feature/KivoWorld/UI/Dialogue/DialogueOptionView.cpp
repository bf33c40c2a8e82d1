/*
 * Builds an answer card with its text beside a continue button, whose click is passed on as
 * OptionClicked.
 */
#include "UI/Dialogue/DialogueOptionView.h"

#include "Elements/ButtonElement.h"

DialogueOptionView::DialogueOptionView() {
    const auto card = AddNew();
    card->AddClass("dialogue-option__card");
    card->AddClass("card-body");

    _optionText = card->AddNew();
    _optionText->AddClass("dialogue-option__text");

    const auto button = card->AddNew<ButtonElement>();
    button->AddClass("button-outline");
    button->AddClass("dialogue-option__button");
    button->OnClick(*this, [this] { OptionClicked.Raise(); });

    const auto image = button->AddNew();
    image->AddClass("dialogue-option__image");
    image->AddClass("dialogue-option__image--continue");
    // Lets a press on the picture reach the button under it.
    image->SetPicking(PickingMode::Ignore);
}

// Adds to the words already there, so a card is meant to be filled once.
void DialogueOptionView::BindData(const std::vector<std::shared_ptr<Element>>& hintClusters) {
    for (const auto& cluster : hintClusters) _optionText->Add(cluster);
}
