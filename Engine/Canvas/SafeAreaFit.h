#pragma once
#include "Canvas/RectTransform.h"
#include "Display/Display.h"
#include "Runtime/Engine.h"

// Fills the canvas, but for what the device covers: at the lower edge, as a bar for gestures does, or at all edges.
class SafeAreaFit final : public Component, public ILateUpdate {
public:
    void LateUpdate() override {
        const auto& display = GetEngine().Get<Display>();
        const Rect safe = display.SafeArea();
        const Vector2 corner = _allEdges ? safe.Min() / display.Size() : Vector2(0, safe.Y / display.Size().y);
        const Vector2 opposite = _allEdges ? safe.Max() / display.Size() : Vector2(1);
        auto& rect = RectTransform::Of(Object());
        if (rect.AnchorMin() != corner || rect.AnchorMax() != opposite) rect.SetAnchors(corner, opposite);
    }

private:
    bool _allEdges = false;

public:
    using Serialised = Members<SafeAreaFit, &SafeAreaFit::_allEdges>;
};
