#pragma once
#include "FlowImage/FlowImageComponent.h"
#include "Maths/Gradient.h"

// A ring around the pivot whose color runs from the inside to the outside, with a band from key to key.
class GradientCircleCore final : public FlowImageCore {
public:
    void SetGradient(Gradient gradient) { Change(_gradient, std::move(gradient)); }

    void OnPopulateMesh(MeshBuilder& builder, const ShapeFill& fill) override;

private:
    float _innerOffset = 0, _innerRadius = 0;  // as in CircleCore
    int _segments = 30;
    float _segmentSize = 360;
    Gradient _gradient;
    bool _flipGradient = false;

    using Self = GradientCircleCore;

public:
    using Serialised = Members<Self, &Self::_innerOffset, &Self::_innerRadius, &Self::_segments, &Self::_segmentSize,
                               &Self::_gradient, &Self::_flipGradient>;
};
