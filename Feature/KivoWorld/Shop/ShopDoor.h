#pragma once
#include "Records/Members.h"
#include "Scene/Component.h"

class IShopkeeperDirectory;

// The door of a shop whose keeper isn't there every day. While nobody keeps it, the building neither opens nor has a marker: a
// tap only tells its name.
class ShopDoor final : public Component {
public:
    void Construct(const IShopkeeperDirectory& shopkeepers) { _shopkeepers = &shopkeepers; }

protected:
    void OnStarted() override;

private:
    std::string _shopKey;
    const IShopkeeperDirectory* _shopkeepers = nullptr;

public:
    using Serialised = Members<ShopDoor, &ShopDoor::_shopKey>;
};
