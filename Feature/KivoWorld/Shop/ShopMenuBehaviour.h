#pragma once
#include "Interaction/IInteractionBehaviour.h"
#include "Records/Members.h"
#include "Scene/Component.h"
#include "Shop/ShopMenuRequestQueue.h"

// On the card that stands on a counter: a tap opens the shop's menu.
class ShopMenuBehaviour final : public Component, public IInteractionBehaviour {
public:
    void Construct(IShopMenuRequestQueue& requests) { _requests = &requests; }
    void OnInteract() override { _requests->Request(_shopKey); }

private:
    std::string _shopKey;
    IShopMenuRequestQueue* _requests = nullptr;

public:
    using Serialised = Members<ShopMenuBehaviour, &ShopMenuBehaviour::_shopKey>;
};
