// The place and size of an object on a canvas, tied to the rectangle of its parent.
//
// The anchors are points of the parent's rectangle, from (0, 0) at its lower left to (1, 1). Where they lie apart, the object
// stretches with the parent. The pivot is the object's own point that is placed, turned and scaled.
#pragma once
#include "Maths/Vector.h"
#include "Records/Members.h"
#include "Scene/Component.h"
#include "Scene/IFileReadListener.h"

#include <array>
#include <optional>

class View;

// Told when the size or the pivot of its object's rectangle has changed.
struct IRectListener {
    virtual ~IRectListener() = default;
    virtual void OnRectChanged() = 0;
};

class RectTransform final : public Component, public IFileReadListener {
public:
    // The object's RectTransform, which is added if it has none yet.
    static RectTransform& Of(SceneObject& object);

    // The rectangle in the object's own space: its origin is the pivot.
    const Rect& GetRect() const { return _rect; }
    Vector2 Size() const { return _rect.Size(); }
    // Keeps the anchors.
    void SetSize(Vector2 size);

    Vector2 AnchorMin() const { return _anchorMin; }
    Vector2 AnchorMax() const { return _anchorMax; }
    Vector2 Pivot() const { return _pivot; }
    Vector2 SizeDelta() const { return _sizeDelta; }  // added to the size between the anchors
    Vector2 AnchoredPosition() const;                 // of the pivot, from its own point between the anchors
    void SetAnchors(Vector2 min, Vector2 max);
    void SetPivot(Vector2 pivot);
    void SetSizeDelta(Vector2 size);
    void SetAnchoredPosition(Vector2 position);
    // Fills the parent but for a margin.
    void Stretch(float margin = 0);

    std::array<Vector3, 4> WorldCorners() const;  // lower left, upper left, upper right, lower right

    // Where a point of the screen falls on the object's plane. None when the view doesn't look at the plane.
    std::optional<Vector2> PointFromScreen(Vector2 point, const View& view) const;
    bool ContainsScreenPoint(Vector2 point, const View& view) const;

    void OnFileRead() override { Refresh(); }

protected:
    void OnCreated() override { Refresh(); }
    void OnParentChanged() override { Refresh(); }

private:
    void Refresh();
    void PlaceAt(Vector2 anchoredPosition);
    Rect AnchorArea() const;
    Vector2 PivotIn(const Rect& area) const { return area.Min() + area.Size() * _pivot; }
    bool WasMoved() const;

    Vector2 _anchorMin{0.5f, 0.5f}, _anchorMax{0.5f, 0.5f}, _pivot{0.5f, 0.5f};
    Vector2 _anchoredPosition{0, 0}, _sizeDelta{100, 100};

    Rect _rect{-50, -50, 100, 100};
    // The point between the anchors from which the object was placed last, and the parent in whose space that is.
    std::optional<Vector2> _reference;
    const SceneObject* _parent = nullptr;

public:
    using Serialised = Members<RectTransform, &RectTransform::_anchorMin, &RectTransform::_anchorMax, &RectTransform::_pivot,
                               &RectTransform::_anchoredPosition, &RectTransform::_sizeDelta>;
};
