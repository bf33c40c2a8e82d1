#pragma once
#include "Maths/Vector.h"
#include "Scene/Component.h"

class Element;
class FreeArea;
class HintPopup;
class Panel;
class PointingCard;
class ScheduledItem;
struct HintSpannedText;

// The label with a prop's name, which pops in, and the hint that opens under a tapped word.
class PropLabelView final : public Component {
public:
    void Construct(FreeArea& freeArea) { _freeArea = &freeArea; }

    void SetContent(const std::vector<HintSpannedText>& atoms);
    void Show();
    void Hide(bool immediate);
    void SetScreenPosition(Vector2 panelPosition);
    bool IsHintOpen() const;
    void HideHint();
    Panel* GetPanel() const;

protected:
    void OnCreated() override;

private:
    FreeArea* _freeArea = nullptr;
    std::shared_ptr<Element> _label, _text;
    std::shared_ptr<PointingCard> _card;
    std::shared_ptr<HintPopup> _hintPopup;
    std::shared_ptr<ScheduledItem> _popIn;
    Vector2 _screenPosition{0};
};
