#pragma once
#include "FlowImage/FlowImageComponent.h"
#include "Maths/Gradient.h"

// Fills the rectangle with a gradient: from side to side, or in rings around a centre.
class GradientCore final : public FlowImageCore {
public:
    enum class Direction { Horizontal, Vertical, Radial };

    const Gradient& GetGradient() const { return _gradient; }
    void SetGradient(Gradient gradient) { Change(_gradient, std::move(gradient)); }
    Direction GradientDirection() const { return _gradientDirection; }
    // Where the rings have their centre, as fractions of the rectangle.
    Vector2 RadialCenterFraction() const { return _radialCenterFraction; }
    void SetRadialCenterFraction(Vector2 fraction) { Change(_radialCenterFraction, glm::clamp(fraction, 0.0f, 1.0f)); }
    // The rays from there to the upper edge. More of them make rounder rings.
    int NumHorizontalSegments() const { return _numHorizontalSegments; }
    void SetNumHorizontalSegments(int segments) { Change(_numHorizontalSegments, segments); }

    void OnPopulateMesh(MeshBuilder& builder, const ShapeFill& fill) override;

private:
    void DrawAcross(MeshBuilder& builder, const ShapeFill& fill) const;
    void DrawRings(MeshBuilder& builder, const ShapeFill& fill) const;

    Gradient _gradient;
    Direction _gradientDirection = Direction::Horizontal;
    bool _gradientReversed = false;  // from side to side
    Vector2 _radialCenterFraction{0.5f, 0.5f};
    int _numHorizontalSegments = 5;

    using Self = GradientCore;

public:
    using Serialised = Members<Self, &Self::_gradient, &Self::_gradientDirection, &Self::_gradientReversed,
                               &Self::_radialCenterFraction, &Self::_numHorizontalSegments>;
};
