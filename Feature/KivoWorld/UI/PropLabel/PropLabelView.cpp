/*
 * Places a card with a prop's name on the panel and makes it come and go by style classes.
 * OnCreated finds the elements and prepares the pop-in, which the other methods rely on. The hint
 * popup is separate from the label, so new content, hiding and movement each have to close it.
 */
#include "UI/PropLabel/PropLabelView.h"

#include "Elements/Document.h"
#include "Elements/ScheduledItem.h"
#include "Scene/SceneObject.h"
#include "UI/Components/PointingCard.h"
#include "UI/Dialogue/HintPopup.h"
#include "UI/Dialogue/HintTextDisplayHelper.h"
#include "UI/Hud/FreeArea.h"
#include "UI/Markers/EdgeSlide.h"
#include "UI/VisualElementExtensions.h"

#include <algorithm>

namespace {

constexpr std::string_view ShownClass = "prop-label--shown";
constexpr std::string_view InstantClass = "prop-label--instant";  // switches the transitions off
constexpr float CardCornerWidth = 24;                             // the card's point keeps clear of it

}  // namespace

void PropLabelView::OnCreated() {
    Element& root = Object().Find<Document>()->Root();
    root.SetPicking(PickingMode::Ignore);
    _label = MandatoryQ(root, "prop-label");
    _card = MandatoryQ<PointingCard>(*_label, "prop-label-card");
    _text = MandatoryQ(*_label, "prop-label-text");
    _hintPopup = MandatoryQ<HintPopup>(root, "hint-popup");
    _popIn = _label->Schedule(*this, [this] {
        _label->RemoveClass(InstantClass);
        _label->AddClass(ShownClass);
    });
}

void PropLabelView::SetContent(const std::vector<HintSpannedText>& atoms) {
    HideHint();
    _text->Clear();
    const auto showHint = [this](const Rect& word, const std::string& hint) {
        _hintPopup->Show(word, hint, _freeArea->Get().Max().y);
    };
    for (const auto& cluster : HintTextDisplayHelper::ClusterHintedText(atoms, *this, showHint)) _text->Add(cluster);
}

void PropLabelView::Show() {
    // Goes back to the hidden look with transitions off. The scheduled pop-in then turns them on
    // and adds the shown class, so that the transition has a hidden state to start from.
    _label->AddClass(InstantClass);
    _label->RemoveClass(ShownClass);
    _popIn->Once();
}

void PropLabelView::Hide(bool immediate) {
    // A pop-in that is still waiting would otherwise show the label again after this.
    _popIn->Pause();
    HideHint();
    _label->EnableClass(InstantClass, immediate);
    _label->RemoveClass(ShownClass);
}

void PropLabelView::SetScreenPosition(Vector2 panelPosition) {
    // The hint was opened at the word's place at that time, so it closes when the label moves more
    // than one unit between two calls. Smaller steps leave it open.
    if (IsHintOpen() && glm::distance(panelPosition, _screenPosition) > 1) HideHint();
    _screenPosition = panelPosition;

    // The top of a prop that was tapped may lie off screen. The card stays in sight, and its point leans towards the prop.
    const Rect body = BodyFromCorner(*_card, *_label);
    Vector2 shift = _freeArea->ShiftIntoSight(panelPosition, body);
    // Measured from the place already shifted into sight, so the order of these two steps matters.
    shift.y -= _freeArea->LiftOverButtons(panelPosition + shift, body);
    // A card 100 wide gives a reach of 26, so a shift of 30 to the right moves the point 26 to the
    // left. A card 40 wide would give -4; the 0 keeps the range valid for clamp.
    const float reach = std::max(0.0f, _card->Bounds().Width / 2 - CardCornerWidth);
    SetPixelAlignedPosition(*_label, panelPosition + shift);
    SetPixelAlignedPosition(*_card->PointContainer(), {std::clamp(-shift.x, -reach, reach), 0});
}

bool PropLabelView::IsHintOpen() const { return _hintPopup->IsShowing(); }

void PropLabelView::HideHint() { _hintPopup->Hide(); }

Panel* PropLabelView::GetPanel() const { return _label->GetPanel(); }
