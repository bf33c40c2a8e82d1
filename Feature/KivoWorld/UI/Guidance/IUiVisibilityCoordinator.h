#pragma once
#include "UI/Guidance/UiElement.h"

// Knows which parts of the interface somebody has hidden or shown. Each change is a UiVisibilityChangedSignal.
class IUiVisibilityCoordinator {
public:
    virtual ~IUiVisibilityCoordinator() = default;
    // The fallback counts until the element is set for the first time.
    virtual bool IsVisible(UiElement element, bool fallback = true) const = 0;
    virtual void SetVisible(UiElement element, bool visible) = 0;
};
