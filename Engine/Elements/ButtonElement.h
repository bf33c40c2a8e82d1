#pragma once
#include "Elements/TextElement.h"

// Matches ":active" while it is held down. A press on anything inside it is a press on the button.
class ButtonElement : public TextElement {
public:
    ButtonElement() = default;
    explicit ButtonElement(std::string text) : TextElement(std::move(text)) {}
};
