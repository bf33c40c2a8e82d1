#pragma once
#include "Elements/Element.h"

// Keeps the class "dialogue--compact" on a document's root while the panel is low, as on tablets, whose units are larger.
inline void FitDialogueToPanel(Element& root) {
    constexpr float compactBelowHeight = 600;
    root.On<GeometryChangedEvent>(root, [&root](GeometryChangedEvent& event) {
        if (event.After.Height > 0) root.EnableClass("dialogue--compact", event.After.Height < compactBelowHeight);
    });
}
