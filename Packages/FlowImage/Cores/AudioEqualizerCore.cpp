/*
 * Turns each stored sample into one quad, in a row or around a circle. SetSamples copies the
 * values and asks for a new mesh; OnPopulateMesh then builds the bars. Without samples its loop
 * doesn't run, so nothing divides by their number.
 */
#include "FlowImage/Cores/AudioEqualizerCore.h"

#include "FlowImage/Geometry/PlaneMaths.h"

void AudioEqualizerCore::SetSamples(std::span<const float> samples) {
    _samples.assign(samples.begin(), samples.end());
    SetVerticesDirty();
}

void AudioEqualizerCore::OnPopulateMesh(MeshBuilder& builder, const ShapeFill& fill) {
    for (std::size_t index = 0; index < _samples.size(); ++index) {
        const float place = float(index) / float(_samples.size());
        const auto bar = _equalizerInfo.Shape == EqualizerShape::Circle ? BarOnCircle(fill.Area.Size(), place, _samples[index])
                                                                        : BarInRow(fill.Area, place, _samples[index]);
        const auto vertex = [&](int corner) { return MakeVertUV(bar[corner], fill.VertexColor(), CornerOf(fill.Uv, corner)); };
        builder.AddQuad(std::array{vertex(0), vertex(1), vertex(2), vertex(3)});
    }
}

// The row ends one step short of the right edge, so bars without gaps overlap a little.
std::array<Vector2, 4> AudioEqualizerCore::BarInRow(const Rect& rect, float place, float sample) const {
    // With a width of 100, four samples and no gap, a bar is 25 wide; the left edges step by 75 /
    // 4 = 18.75, and the last bar ends at 81.25.
    const Vector2 size(rect.Width * (1 - _equalizerInfo.GapFraction) / float(_samples.size()), rect.Height * sample);
    const Vector2 min =
        rect.Min() + (rect.Size() - size) * Vector2(place, _equalizerInfo.Shape == EqualizerShape::Line ? 0.5f : 0);
    return {min, min + Vector2(0, size.y), min + size, min + Vector2(size.x, 0)};
}

std::array<Vector2, 4> AudioEqualizerCore::BarOnCircle(Vector2 size, float place, float sample) const {
    const float radius = std::min(size.x, size.y) / 2;
    const Vector2 outwards = OnUnitCircle(HalfPi - place * FullTurn), foot = outwards * radius;
    // Half the bar's width, taken from its share of the circumference.
    const Vector2 side = RightOf(outwards) * (FullTurn * radius * (1 - _equalizerInfo.GapFraction) / float(_samples.size()) / 2);
    // At a radius of 50 and a multiplier of 0.5, a sample of 1 reaches out to 75.
    const Vector2 top = foot + foot * _equalizerInfo.ShapeOffsetMultiplier * sample;
    return {foot + side, top + side, top - side, foot - side};
}
