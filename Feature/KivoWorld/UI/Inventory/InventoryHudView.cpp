/*
 * Finds the elements of the carried item in the document and shows, fills and hides them for its
 * owner. A click on the picture leaves through OnItemClicked, and the owner decides what it does
 * to the label. Presses on the whole panel go to HandlePointerDown, through a subscription that is
 * renewed when the root is attached and dropped when it is detached.
 */
#include "UI/Inventory/InventoryHudView.h"

#include "Elements/Document.h"
#include "Elements/Panel.h"
#include "Scene/SceneObject.h"
#include "UI/Components/PointingCard.h"
#include "UI/Dialogue/HintPopup.h"
#include "UI/Dialogue/HintTextDisplayHelper.h"
#include "UI/Inventory/ItemPicture.h"
#include "UI/VisualElementExtensions.h"

namespace {

constexpr std::string_view ItemLabelHiddenClass = "item-label--hidden";

}  // namespace

void InventoryHudView::OnCreated() {
    _root = Object().Find<Document>()->Root().shared_from_this();
    _spriteButton = MandatoryQ<ButtonElement>(*_root, "item-sprite-button");
    _sprite = MandatoryQ<ImageElement>(*_root, "item-sprite");
    _textPanel = MandatoryQ(*_root, "text-panel");
    _hintPopup = MandatoryQ<HintPopup>(*_root, "hint-popup");
    const auto card = MandatoryQ<PointingCard>(*_root, "item-label");
    card->SetCardDirection(PointingCardDirection::WEST);
    // The order counts: picking is turned off for the card and all within it, then on again for
    // the card alone.
    SetPickingModeRecursive(*card, PickingMode::Ignore);
    card->SetPicking(PickingMode::Position);
    _pointingCard = card;

    _root->SetDisplayed(false);
    _root->On<AttachedEvent>(*this, [this](AttachedEvent&) { ListenToPanel(); });
    _root->On<DetachedEvent>(*this, [this](DetachedEvent&) { _panelPresses.Dispose(); });
    // A root that is already on a panel may get no further attach event.
    if (_root->GetPanel()) ListenToPanel();
    _spriteButton->OnClick(*this, [this] { OnItemClicked.Raise(); });
}

void InventoryHudView::ShowInventory() {
    _hintPopup->Hide();
    _root->SetDisplayed(true);
}

void InventoryHudView::HideInventory() {
    _hintPopup->Hide();
    _root->SetDisplayed(false);
}

void InventoryHudView::SetItem(const InventorySpriteHandle& itemSprite) { SetItemPicture(*_sprite, itemSprite); }

void InventoryHudView::SetItemLabel(const std::vector<HintSpannedText>& hintSpannedTexts) {
    // Without this the new name would be added after the old one.
    ClearAllHints();
    for (const auto& cluster : _hintPopup->Cluster(hintSpannedTexts)) _textPanel->Add(cluster);
}

void InventoryHudView::ToggleItemLabel() {
    _pointingCard->EnableClass(ItemLabelHiddenClass, !_pointingCard->HasClass(ItemLabelHiddenClass));
}

void InventoryHudView::HideItemLabel() {
    _hintPopup->Hide();
    _pointingCard->AddClass(ItemLabelHiddenClass);
}

void InventoryHudView::ClearAllHints() {
    // Walks a copy, because removing a child changes the original list. Buttons in the panel are
    // kept.
    for (const auto& child : std::vector(_textPanel->InnerChildren()))
        if (!std::dynamic_pointer_cast<ButtonElement>(child)) child->RemoveFromParent();
}

// The panel's top hears the presses on all of its documents.
void InventoryHudView::ListenToPanel() {
    _panelPresses.Dispose();
    // Trickling down, the press is heard here before it reaches its target.
    _panelPresses = _root->GetPanel()->Top().On<PointerDownEvent>(
        *this, [this](PointerDownEvent& event) { HandlePointerDown(event.Target); }, EventWay::TrickleDown);
}

void InventoryHudView::HandlePointerDown(const Element* target) {
    if (target == _hintPopup.get()) return;
    _hintPopup->Hide();
    // The button counts as inside: if its press closed the label, the click that follows would
    // toggle it open again. A press without a target counts as outside.
    const bool isInside = target && (target->IsWithin(*_pointingCard) || target->IsWithin(*_spriteButton));
    if (!isInside) HideItemLabel();
}
