// What the layout pass keeps for each element.
#pragma once
#include "Maths/Vector.h"

#include <algorithm>
#include <array>
#include <cstdint>
#include <limits>

// How much room there is along one axis, and how binding that is.
struct LayoutRoom {
    enum class Kind : std::uint8_t { Exactly, AtMost, Free };
    float Size = 0;
    Kind Binding = Kind::Free;
    bool operator==(const LayoutRoom&) const = default;

    static LayoutRoom Exactly(float size) { return {std::max(size, 0.0f), Kind::Exactly}; }
    static LayoutRoom AtMost(float size) { return {std::max(size, 0.0f), Kind::AtMost}; }
    bool IsExact() const { return Binding == Kind::Exactly; }
    float Limit() const { return Binding == Kind::Free ? std::numeric_limits<float>::infinity() : Size; }
};
using LayoutRooms = std::array<LayoutRoom, 2>;  // across and down

struct ElementLayout {
    Rect Bounds;          // within the parent
    Rect ToldBounds;      // as the last geometry event had it
    bool IsDirty = true;  // itself, or something below it

    // Sizes found earlier for the same room; they hold until something changes.
    struct Answer {
        LayoutRooms Rooms;
        Vector2 Parent{0, 0};  // percentages count from it
        Vector2 Size{0, 0};
    };
    std::array<Answer, 4> Measured;
    std::uint8_t MeasuredCount = 0, NextMeasured = 0;
    void Forget() {
        IsDirty = true;
        MeasuredCount = NextMeasured = 0;
    }

    Vector2 PlacedSize{-1, -1}, PlacedParent{-1, -1};  // for which the children lie where they lie
};
