// Base of what places the children of its object. Runs in the interface pass after anything was shown, hidden or resized.
#pragma once
#include "Canvas/RectTransform.h"
#include "Display/Sprite.h"

class LayoutGroup : public Component, public IRectListener {
public:
    void SetLayoutDirty();
    virtual void LayOut() = 0;

    // Lays out at once, for callers that need the sizes now. Inner groups come first, since outer ones may follow their size.
    static void Rebuild(SceneObject& top);

protected:
    void OnEnabled() override { SetLayoutDirty(); }
    void OnRectChanged() override { SetLayoutDirty(); }

    std::vector<RectTransform*> ShownChildren() const;
    // From the upper left corner of the own rectangle, y downwards.
    void Place(RectTransform& child, Vector2 corner, Vector2 size) const;
};

enum class ChildAlignment { Start, Middle, End };

// Cells of one size, row by row from the upper left.
class GridLayout final : public LayoutGroup {
public:
    Vector2 CellSize() const { return _cellSize; }
    void SetCellSize(Vector2 size);
    void SetSpacing(Vector2 spacing);
    void SetPadding(const Sides& padding);
    // 0: as many as fit.
    void SetColumns(int columns);
    void SetFitsContent(bool fits);

    void LayOut() override;

private:
    Vector2 _cellSize{100, 100}, _spacing{0, 0};
    Sides _padding;
    int _columns = 0;
    ChildAlignment _alignment = ChildAlignment::Middle;  // of the last row, and of all rows in a wider rectangle
    bool _fitsContent = false;

public:
    using Serialised = Members<GridLayout, &GridLayout::_cellSize, &GridLayout::_spacing, &GridLayout::_padding,
                               &GridLayout::_columns, &GridLayout::_alignment, &GridLayout::_fitsContent>;
};

// One after the other, downwards or to the right, each in its own size.
class StackLayout final : public LayoutGroup {
public:
    void SetHorizontal(bool horizontal);
    void SetSpacing(float spacing);
    void SetPadding(const Sides& padding);
    // Whether the group resizes itself to fit its children.
    void SetFitsContent(bool fits);

    void LayOut() override;

private:
    bool _horizontal = false;
    float _spacing = 0;
    Sides _padding;
    ChildAlignment _alignment = ChildAlignment::Middle;  // across
    bool _fitsContent = false;

public:
    using Serialised = Members<StackLayout, &StackLayout::_horizontal, &StackLayout::_spacing, &StackLayout::_padding,
                               &StackLayout::_alignment, &StackLayout::_fitsContent>;
};
