/*
 * A TextElement that starts empty or takes over the given text.
 */
#pragma once
#include "Elements/TextElement.h"

class LabelElement : public TextElement {
public:
    LabelElement() = default;
    explicit LabelElement(std::string text) : TextElement(std::move(text)) {}
};
