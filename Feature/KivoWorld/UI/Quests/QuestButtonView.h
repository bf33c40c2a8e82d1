/*
 * Wraps the document of the quest button. Bind finds the button and its badge and turns clicks
 * into Clicked, and the methods that use those elements call EnsureBound first.
 */
#pragma once
#include "Elements/ButtonElement.h"
#include "Messaging/Event.h"
#include "UI/AbstractDocumentView.h"
#include "UI/Guidance/VisualElementPointerAnchor.h"

// Opens and closes the quest list. Its badge says that quests are open.
class QuestButtonView final : public AbstractDocumentView {
public:
    Event<> Clicked;

    void SetVisible(bool visible) { Root().SetDisplayed(visible); }
    void SetBadgeVisible(bool visible) {
        EnsureBound();
        _badge->SetDisplayed(visible);
    }
    std::shared_ptr<IUiPointerAnchor> CreatePointerAnchor() {
        EnsureBound();
        return MakeShared<VisualElementPointerAnchor>(*this, _button);
    }

protected:
    void Bind(Element& root) override {
        _badge = MandatoryQ(root, "quest-badge");
        // A tap on the badge passes through it instead of being caught there.
        _badge->SetPicking(PickingMode::Ignore);
        _button = MandatoryQ<ButtonElement>(root, "quest-button");
        _button->OnClick(*this, [this] { Clicked.Raise(); });
    }

private:
    std::shared_ptr<Element> _button, _badge;
};
