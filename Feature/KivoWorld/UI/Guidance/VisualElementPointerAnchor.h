#pragma once
#include "UI/Guidance/IUiPointer.h"

class Element;

// Lets the pointer point at an element on the screen. Its view keeps it:
// _anchor = MakeShared<VisualElementPointerAnchor>(*this, button);
class VisualElementPointerAnchor final : public IUiPointerAnchor, public Living {
public:
    explicit VisualElementPointerAnchor(const std::shared_ptr<Element>& element) : _element(element) {}
    std::optional<Rect> TryGetScreenRect() const override;

private:
    std::weak_ptr<Element> _element;
};
