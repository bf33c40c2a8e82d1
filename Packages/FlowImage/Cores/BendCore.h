#pragma once
#include "FlowImage/FlowImageComponent.h"
#include "FlowImage/Geometry/UVSets.h"

// T insets the lower edge and B the upper one.
struct PaddingSet {
    float L = 0, R = 0, T = 0, B = 0;
};

// Bends the image like a banner: the further a column is from the middle, the more it is turned about the pivot.
// A pivot far above or below the strip gives an arc.
class BendCore final : public FlowImageCore {
public:
    const PaddingSet& Padding() const { return _padding; }
    float Angle() const { return _angle; }
    int Segments() const { return _segments; }
    void SetPadding(const PaddingSet& padding) { Change(_padding, padding); }
    void SetAngle(float degrees) { Change(_angle, degrees); }
    void SetDist(float dist) { Change(_dist, dist); }
    void SetSegments(int columns) { Change(_segments, columns); }

    void OnPopulateMesh(MeshBuilder& builder, const ShapeFill& fill) override;

private:
    // A line across the strip or along it: its place, counted from the rectangle's centre, and its texture coordinate.
    struct Stop {
        float Place, Uv;
    };

    static std::array<Stop, 4> SliceStops(float min, float max, const OrientedSlices& slices, int axis);
    void DrawSection(MeshBuilder& builder, const ShapeFill& fill, Stop from, Stop to, int columns,
                     std::span<const Stop> rows) const;

    int _segments = 20;  // columns of vertices
    float _angle = 0;    // degrees for each `_dist` units from the middle
    float _dist = 100;
    UVSets _uvSet = UVSets::Normal;
    PaddingSet _padding;

public:
    using Serialised =
        Members<BendCore, &BendCore::_segments, &BendCore::_angle, &BendCore::_dist, &BendCore::_uvSet, &BendCore::_padding>;
};
