// A mapping of the plane: where an element's own points lie on the panel.
#pragma once
#include "Maths/Vector.h"

#include <glm/common.hpp>

struct ElementTransform {
    Vector2 X{1, 0}, Y{0, 1};  // the images of the unit vectors
    Vector2 Origin{0, 0};
    bool operator==(const ElementTransform&) const = default;

    Vector2 operator*(Vector2 point) const { return X * point.x + Y * point.y + Origin; }
    ElementTransform operator*(const ElementTransform& inner) const {
        return {X * inner.X.x + Y * inner.X.y, X * inner.Y.x + Y * inner.Y.y, *this * inner.Origin};
    }
    float Determinant() const { return X.x * Y.y - X.y * Y.x; }

    // Maps panel points back to the element. Gives NaN if the scale is zero.
    ElementTransform Inverse() const {
        ElementTransform back{Vector2(Y.y, -X.y) / Determinant(), Vector2(-Y.x, X.x) / Determinant()};
        back.Origin = -(back * Origin);
        return back;
    }

    // The smallest upright rectangle around a transformed one.
    Rect Around(const Rect& rect) const {
        const Vector2 corner = *this * rect.Min(), across = X * rect.Width, down = Y * rect.Height, none(0);
        return Rect::Between(corner + glm::min(across, none) + glm::min(down, none),
                             corner + glm::max(across, none) + glm::max(down, none));
    }
};
