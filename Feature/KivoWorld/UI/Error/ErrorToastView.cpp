/*
 * Fills a panel with a portrait and two texts, and switches the whole panel on or off through its
 * root. The elements are looked up once on creation, so Show and Hide rely on OnCreated having
 * run.
 */
#include "UI/Error/ErrorToastView.h"

#include "Elements/Document.h"
#include "Elements/ImageElement.h"
#include "Elements/LabelElement.h"
#include "Scene/SceneObject.h"
#include "UI/VisualElementExtensions.h"

void ErrorToastView::OnCreated() {
    _root = Object().Find<Document>()->Root().shared_from_this();
    _labelText = MandatoryQ<LabelElement>(*_root, "error-label-text");
    _toastText = MandatoryQ<LabelElement>(*_root, "error-toast-text");
    _characterImage = MandatoryQ<ImageElement>(*_root, "error-toast-character-image");
    // Covers the children too, since one pickable child would still catch taps.
    SetPickingModeRecursive(*_root, PickingMode::Ignore);
    Hide();
}

void ErrorToastView::Show(std::shared_ptr<const Texture> avatar, const LocalizedDialogueLine& labelText,
                          const LocalizedDialogueLine& toastText) {
    _characterImage->SetImage(std::move(avatar));
    _labelText->SetText(labelText.Text);
    _toastText->SetText(toastText.Text);
    // Displayed last, when nothing of the toast before is left in it.
    _root->SetDisplayed(true);
}

void ErrorToastView::Hide() { _root->SetDisplayed(false); }
