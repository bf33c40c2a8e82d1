#pragma once
#include "Canvas/RectTransform.h"
#include "Display/Display.h"
#include "Runtime/Engine.h"

// Fills the canvas, but for what the device covers at the lower edge, such as a bar for gestures.
class SafeAreaFit final : public Component, public ILateUpdate {
public:
    void LateUpdate() override {
        const auto& display = GetEngine().Get<Display>();
        auto& rect = RectTransform::Of(Object());
        const Vector2 corner(0, display.SafeArea().Y / display.Size().y);
        if (rect.AnchorMin() != corner) rect.SetAnchors(corner, {1, 1});
    }
};
