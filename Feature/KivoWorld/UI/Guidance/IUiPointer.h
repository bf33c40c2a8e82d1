#pragma once
#include "Maths/Vector.h"
#include "Messaging/Event.h"
#include "UI/Guidance/UiElement.h"

// Knows where something is that can be pointed at.
class IUiPointerAnchor {
public:
    virtual ~IUiPointerAnchor() = default;
    // In screen pixels from the bottom left. Nothing while it can't be seen.
    virtual std::optional<Rect> TryGetScreenRect() const = 0;
};

// The one element that the learner is being pointed to. The HUD draws the pointer.
class IUiPointer {
public:
    virtual ~IUiPointer() = default;

    virtual UiElement Target() const = 0;
    Event<> TargetChanged;
    virtual void PointAt(UiElement element) = 0;
    virtual void Dismiss() = 0;

    // SetAnchor(UiElement::Cafe, Ref(*this)) replaces the element's earlier anchor.
    virtual void SetAnchor(UiElement element, Ref<IUiPointerAnchor> anchor) = 0;
    // Only if this is still the element's anchor.
    virtual void ClearAnchor(UiElement element, const IUiPointerAnchor& anchor) = 0;
    virtual std::optional<Rect> TryGetTargetScreenRect() const = 0;
};
