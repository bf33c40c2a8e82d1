#pragma once
#include "Elements/ElementEvent.h"
#include "Inventory/IInventorySpriteRegistry.h"
#include "Messaging/Event.h"
#include "Scene/Component.h"

class HintPopup;
class ImageElement;
struct HintSpannedText;

// The carried item as a button, and the label with its name, which a press anywhere else on the interface closes.
class InventoryHudView final : public Component {
public:
    void ShowInventory();
    void HideInventory();
    void SetItem(const InventorySpriteHandle& itemSprite);
    void SetItemLabel(const std::vector<HintSpannedText>& hintSpannedTexts);
    void ToggleItemLabel();
    void HideItemLabel();
    void ClearAllHints();

    Event<> OnItemClicked;

protected:
    void OnCreated() override;

private:
    void ListenToPanel();
    void HandlePointerDown(const Element* target);

    std::shared_ptr<Element> _root, _spriteButton, _pointingCard, _textPanel;
    std::shared_ptr<ImageElement> _sprite;
    std::shared_ptr<HintPopup> _hintPopup;
    ElementSubscription _panelPresses;
};
