/*
 * Makes one object both a document to draw and a layer for pointers, with the same sorting order
 * for both: Order() returns the number that Show passes to the draw list.
 */
#pragma once
#include "Canvas/EventSystem.h"
#include "Elements/Document.h"

// A document that lies on the screen. All of them share one panel.
class ScreenDocument final : public Document, public IPointerLayer {
public:
    void SetSortingOrder(int order) override;
    void Show(DrawList& list, const View& view) override;

    int Order() const override { return SortingOrder(); }
    // True only where picking finds an element, not across the whole screen.
    bool Takes(Vector2 point) override;
    void PointerDown(int pointer, Vector2 point) override;
    void PointerMoved(int pointer, Vector2 point) override;
    void PointerUp(int pointer, Vector2 point) override;
    void PointerLost(int pointer) override;
    void Wheel(Vector2 point, float notches) override;

protected:
    void OnEnabled() override;
    void OnDisabled() override;

public:
    using Serialised = Extends<ScreenDocument, Document>;
};
