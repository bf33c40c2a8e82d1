#pragma once
#include "FlowImage/FlowImageComponent.h"
#include "FlowImage/Geometry/Ellipse.h"
#include "FlowImage/Geometry/UVSets.h"

// A disc, ring, arc or pie slice around the pivot. The borders of a sliced sprite become its rims and the caps at its ends.
// Angles are degrees from the x axis, and grow counter-clockwise.
class CircleCore final : public FlowImageCore {
public:
    bool Anticlockwise() const { return _anticlockwise; }
    bool ObserveFillAmount() const { return _observeFillAmount; }
    float InnerRadius() const { return _innerRadius; }
    float StartAngle() const { return _startAngle; }
    int Segments() const { return _segments; }
    void SetAnticlockwise(bool anticlockwise) { Change(_anticlockwise, anticlockwise); }
    void SetObserveFillAmount(bool observe) { Change(_observeFillAmount, observe); }
    void SetInnerRadius(float fraction) { Change(_innerRadius, fraction); }
    void SetStartAngle(float degrees) { Change(_startAngle, degrees); }
    void SetSegments(int segments) { Change(_segments, segments); }
    // A pivot of 0.5 centres the arc on the angle.
    void SetAngleAndSize(float angle, float size, float pivot);

    void OnPopulateMesh(MeshBuilder& builder, const ShapeFill& fill) override;

private:
    void DrawSimple(MeshBuilder& builder, const ShapeFill& fill, const Ellipse& ellipse, float start, float end) const;
    void DrawSliced(MeshBuilder& builder, const ShapeFill& fill, Ellipse ellipse, float start, float end, bool isClosed) const;

    float _innerOffset = 0;  // moves the whole arc outwards through its middle
    float _innerRadius = 0;  // as a fraction of the outer one
    int _segments = 30;
    float _startAngle = 0, _segmentSize = 360;
    UVSets _uvSet = UVSets::Normal;
    bool _anticlockwise = false;  // towards smaller angles, which on the screen is clockwise
    bool _observeFillAmount = false;

    using Self = CircleCore;

public:
    using Serialised = Members<Self, &Self::_innerOffset, &Self::_innerRadius, &Self::_segments, &Self::_startAngle,
                               &Self::_segmentSize, &Self::_uvSet, &Self::_anticlockwise, &Self::_observeFillAmount>;
};
