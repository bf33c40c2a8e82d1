#pragma once
#include "FlowImage/FlowImageComponent.h"

enum class EqualizerShape {
    Rectangle,  // the bars stand on the bottom edge
    Line,       // they are centred vertically
    Circle,     // they stand outwards on a circle around the pivot, clockwise from the top
};

struct EqualizerInfo {
    EqualizerShape Shape = EqualizerShape::Rectangle;
    float GapFraction = 0;            // of the whole length
    float ShapeOffsetMultiplier = 0;  // the length of a full bar on the circle, in radii
};

// One bar for each sample, each with the whole sprite. Nothing until it has samples.
class AudioEqualizerCore final : public FlowImageCore {
public:
    const std::vector<float>& Samples() const { return _samples; }
    void SetSamples(std::span<const float> samples);  // heights from 0 to 1

    void OnPopulateMesh(MeshBuilder& builder, const ShapeFill& fill) override;

private:
    std::array<Vector2, 4> BarInRow(const Rect& rect, float place, float sample) const;
    std::array<Vector2, 4> BarOnCircle(Vector2 size, float place, float sample) const;

    EqualizerInfo _equalizerInfo;
    std::vector<float> _samples;

public:
    using Serialised = Members<AudioEqualizerCore, &AudioEqualizerCore::_equalizerInfo>;
};
