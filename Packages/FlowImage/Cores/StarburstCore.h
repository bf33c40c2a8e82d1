#pragma once
#include "FlowImage/FlowImageComponent.h"

// A disc of rays around the pivot, whatever the rectangle's size. The rays take turns with the vertical stripes of the texture.
class StarburstCore final : public FlowImageCore {
public:
    void OnPopulateMesh(MeshBuilder& builder, const ShapeFill& fill) override;

private:
    int _numSegments = 32, _stripeCount = 2;
    float _radius = 50;
    float _uvBorder = 0.0625f;  // keeps neighbouring stripes from bleeding in

    using Self = StarburstCore;

public:
    using Serialised = Members<Self, &Self::_numSegments, &Self::_stripeCount, &Self::_radius, &Self::_uvBorder>;
};
