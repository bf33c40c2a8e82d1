#pragma once
#include "Display/Sprite.h"
#include "Elements/ImageElement.h"
#include "Inventory/IInventorySpriteRegistry.h"

// An item without a picture leaves the element empty.
inline void SetItemPicture(ImageElement& element, const InventorySpriteHandle& sprite) {
    element.SetImage(sprite ? sprite->Texture() : nullptr);
}
