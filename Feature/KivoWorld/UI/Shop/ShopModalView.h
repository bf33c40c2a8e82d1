#pragma once
#include "Shop/IShopUIPresenter.h"
#include "UI/AbstractDocumentView.h"
#include "UI/PendingAction.h"

class ButtonElement;
class HintPopup;
class LabelElement;
class ScrollViewElement;

// A shop's menu over the world: a row for each item, whose words show their hints at a tap.
class ShopModalView final : public AbstractDocumentView, public IShopUIView {
public:
    void Hide() override;
    void Show(const std::string& title, const std::string& continueButtonText, const std::vector<ShopItemData>& items) override;
    Task<> WaitForCloseAsync(CancelToken token) override;

private:
    void Bind(Element& root) override;
    void AddText(Element& row, const std::vector<HintSpannedText>& atoms, std::string_view containerClass,
                 const std::string& textStyle);

    std::shared_ptr<LabelElement> _title;
    std::shared_ptr<ScrollViewElement> _list;
    std::shared_ptr<ButtonElement> _continueButton;
    std::shared_ptr<HintPopup> _hintPopup;
    PendingAction<> _close;
};
