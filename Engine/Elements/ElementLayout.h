// What the layout pass keeps for each element.
#pragma once
#include "Maths/Vector.h"

#include <algorithm>
#include <array>
#include <cstdint>
#include <limits>

// The space that an element is given along one axis.
struct LayoutConstraint {
    enum class Kind : std::uint8_t { Exactly, AtMost, Free };
    float Size = 0;
    Kind Mode = Kind::Free;
    bool operator==(const LayoutConstraint&) const = default;

    static LayoutConstraint Exactly(float size) { return {std::max(size, 0.0f), Kind::Exactly}; }
    static LayoutConstraint AtMost(float size) { return {std::max(size, 0.0f), Kind::AtMost}; }
    bool IsExact() const { return Mode == Kind::Exactly; }
    float Limit() const { return Mode == Kind::Free ? std::numeric_limits<float>::infinity() : Size; }
};
using LayoutConstraints = std::array<LayoutConstraint, 2>;  // horizontal and vertical

struct ElementLayout {
    Rect Bounds;          // within the parent
    Rect ReportedBounds;  // as the last geometry event had it
    bool IsDirty = true;  // itself, or something below it

    // Sizes measured earlier, valid until the element or one of its descendants changes.
    struct CachedSize {
        LayoutConstraints Constraints;
        Vector2 Parent{0, 0};  // the size that percentages refer to
        Vector2 Size{0, 0};
    };
    std::array<CachedSize, 4> Measured;
    std::uint8_t MeasuredCount = 0, NextMeasured = 0;
    void Invalidate() {
        IsDirty = true;
        MeasuredCount = NextMeasured = 0;
    }

    Vector2 PlacedSize{-1, -1}, PlacedParent{-1, -1};  // the sizes for which the children were last placed
};
