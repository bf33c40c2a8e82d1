#pragma once
#include "Elements/ButtonElement.h"

// Where the point sticks out of the card.
enum class PointingCardDirection { NORTH, SOUTH, EAST, WEST };

// A card with a point, as a speech bubble has one. All of it can be pressed.
class PointingCard final : public ButtonElement {
public:
    PointingCard();
    Element& Content() override { return _content ? *_content : *this; }
    const std::shared_ptr<Element>& PointContainer() const { return _pointContainer; }
    void SetCardDirection(PointingCardDirection direction);

private:
    std::shared_ptr<Element> _content, _pointContainer;
};
