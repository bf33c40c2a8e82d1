#pragma once
#include "Maths/Vector.h"
#include "Messaging/Event.h"
#include "Scene/Component.h"
#include "Tasks/Lifetime.h"
#include "Tasks/Task.h"

class Element;
class FreeArea;
class LabelElement;
class Panel;
class PointingCard;

// The document of a greeting: a speech bubble that pops up the first time it is displayed.
class GreetingIndicatorView final : public Component {
public:
    Event<> Tapped;

    void Construct(FreeArea& freeArea) { _freeArea = &freeArea; }
    void Initialize();
    void Deinitialize();
    void Show(const std::string& text);
    void SetHidden(bool isHidden);
    void SetScreenPosition(Vector2 panelPosition);
    Panel* GetPanel() const;

private:
    Task<> PopInAsync(CancelToken token);

    std::shared_ptr<Element> _marker;  // null unless initialised
    std::shared_ptr<PointingCard> _card;
    std::shared_ptr<LabelElement> _text;
    FreeArea* _freeArea = nullptr;
    bool _isVisible = false;
    Lifetime _use{*this}, _popIn{*this};
};
