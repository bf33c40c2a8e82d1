/*
 * Shows a received item above its place and slides it down. Show comes first, then
 * WaitForGetAsync; Hide undoes the slide's styles for the next item.
 */
#pragma once
#include "Inventory/IGetItemPresenter.h"
#include "Scene/Component.h"

class Element;
class ImageElement;

class GetItemView final : public Component, public IGetItemView {
public:
    void Show(InventorySpriteHandle itemSprite) override;
    void Hide() override;
    Task<> WaitForGetAsync(CancelToken token) override;

protected:
    void OnCreated() override;

private:
    float _getThresholdPx = 120;  // how far above its place the picture starts
    // Also sets the time limit: the wait gives up after twice this.
    float _getAnimationLength = 5;

    std::shared_ptr<Element> _root;
    std::shared_ptr<ImageElement> _sprite;

public:
    using Serialised = Members<GetItemView, &GetItemView::_getThresholdPx, &GetItemView::_getAnimationLength>;
};
