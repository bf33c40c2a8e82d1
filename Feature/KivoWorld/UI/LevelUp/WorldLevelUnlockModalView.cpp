/*
 * Shows the level-up card and the vignette by switching classes whose transitions the sheet
 * defines. Both lie under one root, so either call displays it, and Hide takes both away and
 * restores the starting classes for the next Show. The unlocks fill two parallel lists, one of
 * icons and one of names.
 */
#include "UI/LevelUp/WorldLevelUnlockModalView.h"

#include "Elements/LabelElement.h"
#include "Elements/ScheduledItem.h"
#include "UI/Components/JuicyButton.h"

namespace {

constexpr auto ModalHiddenClass = "unlock-modal--hidden", VignetteShownClass = "unlock-modal-vignette--shown";

// The sheet moves an icon in two steps; the end of the first starts the second.
void StartSecondStep(TransitionEndEvent& ended) {
    // The handler sits on the unlock element but also hears the transitions of the image inside
    // it, so the target decides which class is added.
    const bool isImage = dynamic_cast<ImageElement*>(ended.Target) != nullptr;
    ended.Target->AddClass(isImage ? "world-level-unlock__image--animation-step-2" : "world-level-unlock--animation-step-2");
}

}  // namespace

void WorldLevelUnlockModalView::Bind(Element& root) {
    _modal = MandatoryQ(root, "unlock-modal");
    _vignette = MandatoryQ(root, "unlock-modal-vignette");
    _headline = MandatoryQ<LabelElement>(root, "level-up-text");
    _unlockList = MandatoryQ(root, "unlock-list");
    _unlockTextList = MandatoryQ(root, "unlock-text-list");
    _button = MandatoryQ<JuicyButton>(root, "unlock-button");
    _button->Clicked.Subscribe(*this, [this] { OnUnlockedClicked.Raise(); });
    // Made once and reused: Show starts it and Hide pauses it.
    _revealModal = _modal->Schedule(*this, [this] { _modal->RemoveClass(ModalHiddenClass); });
}

void WorldLevelUnlockModalView::ShowVignette() {
    Root().SetDisplayed(true);
    _vignette->AddClass(VignetteShownClass);
}

void WorldLevelUnlockModalView::Show(const std::vector<UnlockDisplayData>& unlocks, const LocalizedDialogueLine& buttonText) {
    Root().SetDisplayed(true);
    // A Show may follow another without a Hide between them, so the old entries go first.
    _unlockList->Clear();
    _unlockTextList->Clear();
    for (const auto& unlock : unlocks) AddUnlock(unlock);
    _headline->SetText("Your world got bigger!");
    _button->SetText(buttonText.Text);
    _revealModal->Once();  // a transition needs a frame to start from
}

void WorldLevelUnlockModalView::AddUnlock(const UnlockDisplayData& unlock) {
    _unlockList->AddNew<WorldLevelUnlockElement>(unlock)->On<TransitionEndEvent>(*this, StartSecondStep);
    const auto name = _unlockTextList->AddNew<LabelElement>(unlock.Text);
    name->AddClass("unlock-text");
    name->AddClass("text-h2");
}

void WorldLevelUnlockModalView::Hide() {
    // Disabling also calls this, possibly before Bind has set the elements used below.
    if (!IsBound()) return;
    Root().SetDisplayed(false);
    // A reveal still pending from Show would otherwise remove the hidden class after the next line
    // has added it.
    _revealModal->Pause();
    _modal->AddClass(ModalHiddenClass);
    _vignette->RemoveClass(VignetteShownClass);
    _unlockList->Clear();
    _unlockTextList->Clear();
}
