#pragma once
#include "Messaging/Event.h"
#include "UI/AbstractDocumentView.h"
#include "UI/Motion/UiTKTransition.h"
#include "UI/Quests/QuestListItemController.h"

// The panel that lists the day's quests, and how long they last. It grows open, and its rows slide in one after the other.
class QuestModalView final : public AbstractDocumentView {
public:
    Event<> BackdropClicked, ExitClicked;
    Event<QuestItemData> QuestItemClicked;

    void UpdateQuests(const std::vector<QuestItemData>& items);
    void SetTitle(const std::string& title);
    // The later call wins.
    void Show();
    void Hide();

protected:
    void Bind(Element& root) override;

private:
    Task<> OpenAsync(CancelToken token);
    Task<> CloseAsync(CancelToken token);
    void RevealRows();
    const std::vector<std::shared_ptr<Element>>& Rows() const { return _list->Content().InnerChildren(); }

    Asset<ElementTemplate> _questItemDocument;
    UiTKMotion _panelWidth{0.25f}, _panelHeight{0.25f}, _panelWidthHide{0.25f}, _panelHeightHide{0.25f};
    UiTKMotion _itemFade{0.1f}, _itemFadeHide{0.08f}, _itemSlide{0.25f};
    Vector2 _itemSlideOffset{32, 0};
    float _itemStagger = 0.12f;

    std::shared_ptr<Element> _panel, _backdrop, _list;
    std::shared_ptr<LabelElement> _title, _timer;
    UiTKTransition _transition{*this};
    Lifetime _command{*this};  // the last Show or Hide

public:
    using Serialised = Members<QuestModalView, &QuestModalView::_questItemDocument, &QuestModalView::_panelWidth,
                               &QuestModalView::_panelHeight, &QuestModalView::_panelWidthHide, &QuestModalView::_panelHeightHide,
                               &QuestModalView::_itemFade, &QuestModalView::_itemFadeHide, &QuestModalView::_itemSlide,
                               &QuestModalView::_itemSlideOffset, &QuestModalView::_itemStagger>;
};
