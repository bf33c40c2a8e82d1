/*
 * Shows a shop's items as rows of text, with hints where the text has them, and waits for the
 * learner to leave. Show rebuilds the rows from scratch, and Hide drops them again. Both the back
 * and the continue button resolve _close, so the waiting task cannot tell which was tapped.
 */
#include "UI/Shop/ShopModalView.h"

#include "Elements/ButtonElement.h"
#include "Elements/ScrollViewElement.h"
#include "UI/Dialogue/HintPopup.h"

#include <algorithm>

void ShopModalView::Bind(Element& root) {
    _title = MandatoryQ<LabelElement>(root, "shop-title");
    _list = MandatoryQ<ScrollViewElement>(root, "shop-list");
    _continueButton = MandatoryQ<ButtonElement>(root, "shop-continue-button");
    _hintPopup = MandatoryQ<HintPopup>(root, "hint-popup");

    root.SetPicking(PickingMode::Ignore);
    MandatoryQ(root, "shop-backdrop")->SetPicking(PickingMode::Position);
    for (const auto& button : {MandatoryQ<ButtonElement>(root, "shop-back-button"), _continueButton})
        button->OnClick(*this, [this] { _close.Resolve(); });
    // A hint belongs to a word in a row, and scrolling would move that word away from under it.
    _list->On<ScrolledEvent>(*this, [this](ScrolledEvent&) { _hintPopup->Hide(); });
    _hintPopup->HideOnPressIn(root);
    root.SetDisplayed(false);
}

void ShopModalView::Show(const std::string& title, const std::string& continueButtonText,
                         const std::vector<ShopItemData>& items) {
    EnsureBound();
    _hintPopup->Hide();
    _title->SetText(title);
    _continueButton->SetText(continueButtonText);
    _list->Clear();
    _list->SetOffset(0);
    for (const ShopItemData& item : items) {
        const auto row = _list->AddNew();
        row->AddClass("shop-item");
        AddText(*row, item.NameText, "shop-item__name", "text-h2");
        AddText(*row, item.DescriptionText, "shop-item__description", "text-paragraph");
    }
    Root().SetDisplayed(true);
}

void ShopModalView::AddText(Element& row, const std::vector<HintSpannedText>& atoms, std::string_view containerClass,
                            const std::string& textStyle) {
    // No container is made for empty text, so an item without a description leaves no blank block.
    if (atoms.empty()) return;
    const auto container = row.AddNew();
    container->AddClass(containerClass);
    // One hint is enough to send the whole text through the popup's clusters. Text without hints
    // becomes a single label.
    if (std::ranges::any_of(atoms, &HintSpannedText::HasHint)) {
        for (const auto& cluster : _hintPopup->Cluster(atoms, textStyle)) container->Add(cluster);
        return;
    }
    std::string text;
    // Tokens are joined with nothing between them, so "red" and "apple" become "redapple" unless a
    // token carries the space.
    for (const HintSpannedText& atom : atoms) text += atom.Token;
    const auto label = container->AddNew<LabelElement>();
    label->SetText(text);
    label->AddClass(textStyle);
    label->AddClass("shop-item__plain");
}

Task<> ShopModalView::WaitForCloseAsync(CancelToken token) {
    // Being a coroutine, it reports a token cancelled beforehand through the task, and does so
    // before the view is touched.
    token.ThrowIfCancelled();
    EnsureBound();
    co_await _close.WaitAsync(token);
}

void ShopModalView::Hide() {
    // Hide may be the first call this view gets, and the members used below are set in Bind.
    EnsureBound();
    _close.Clear();
    _list->Clear();
    _hintPopup->Hide();
    Root().SetDisplayed(false);
}
