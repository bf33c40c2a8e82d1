#pragma once
#include "Foundation/RequestQueue.h"

#include <string>

// Holds the key of the shop whose menu is to open next.
using IShopMenuRequestQueue = IRequestQueue<std::string>;

class ShopMenuRequestQueue final : public RequestQueue<std::string> {
public:
    void Request(std::string shopKey) override {
        if (!shopKey.empty()) RequestQueue::Request(std::move(shopKey));
    }
};
