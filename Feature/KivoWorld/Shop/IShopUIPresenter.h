#pragma once
#include "Tasks/Task.h"
#include "UI/Dialogue/HintTextLayout.h"

// One row of a menu.
struct ShopItemData {
    std::vector<HintSpannedText> NameText;
    std::vector<HintSpannedText> DescriptionText;
};

// A shop's menu on the screen.
class IShopUIView {
public:
    virtual ~IShopUIView() = default;
    virtual void Hide() = 0;
    virtual void Show(const std::string& title, const std::string& continueButtonText,
                      const std::vector<ShopItemData>& items) = 0;
    // Until the learner presses the back or the continue button.
    virtual Task<> WaitForCloseAsync(CancelToken token) = 0;
};

// Fills a menu with a shop's stock, and waits until the learner closes it.
class IShopUIPresenter {
public:
    virtual ~IShopUIPresenter() = default;
    virtual Task<> RunAsync(Ref<IShopUIView> view, std::string shopKey, CancelToken token) = 0;
};
