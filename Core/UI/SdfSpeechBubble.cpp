/*
 * Draws a speech bubble as one quad, with the shape itself described to a shader through material
 * values. Setters bring their value into range and mark everything dirty if it changed.
 * OnPopulateMesh then sizes the quad to hold body, outline and tip, while ModifiedMaterial writes
 * the same measurements to a private copy of the material. Both call Tip, so quad and shader agree
 * on where the tip is. Lengths are measured from the body's centre.
 */
#include "UI/SdfSpeechBubble.h"

#include "Canvas/MeshBuilder.h"
#include "Maths/Numbers.h"
#include "Runtime/Engine.h"

#include <cmath>
#include <numbers>

namespace {

constexpr float MinimumSize = 1e-4f;
constexpr float MinimumSinkDirection = 0.25f;
constexpr int SinkFitPasses = 3;
constexpr float MinimumSinkSpread = 1e-4f;
constexpr float MinimumBisectorLength = 1e-4f;
constexpr float MinimumCornerSine = 0.05f;

float CrossOf(Vector2 a, Vector2 b) { return a.x * b.y - a.y * b.x; }

// Moves a corner so far inwards that a circle around it touches both edges.
Vector2 Inset(Vector2 corner, Vector2 a, Vector2 b, float radius) {
    if (radius <= 0) return corner;
    // The sum of the two unit directions points along the bisector. It vanishes when the edges run
    // in opposite directions, and such a corner stays in place.
    const Vector2 toA = Normalized(a - corner), toB = Normalized(b - corner), between = toA + toB;
    if (Dot(between, between) < MinimumBisectorLength) return corner;
    const float half = std::acos(std::clamp(Dot(toA, toB), -1.0f, 1.0f)) / 2;
    // The centre of a circle that touches both edges lies radius / sin(half the angle) from the
    // corner: for a right angle and radius 2 about 2.83. The lower bound on the sine keeps very
    // sharp corners from moving more than 20 radii.
    return corner + Normalized(between) * (radius / std::max(std::sin(half), MinimumCornerSine));
}

Vector4 Padded(Vector2 point) { return {point, 0, 0}; }

bool AreClose(float a, float b) { return Approximately(a, b); }
bool AreClose(Color a, Color b) { return Approximately(Vector4(a.R, a.G, a.B, a.A), Vector4(b.R, b.G, b.B, b.A)); }
// Takes the bools and enums, which need an exact match; floats and colors use the tolerant
// overloads above.
template <class T>
bool AreClose(T a, T b) {
    return a == b;
}

}  // namespace

Vector2 NormalOf(SdfSpeechBubbleTipSide side) {
    // Indexed by the side's number, so the order must match the enum.
    constexpr std::array<Vector2, 4> normals{{{0, -1}, {0, 1}, {-1, 0}, {1, 0}}};
    return normals[std::size_t(side)];
}
Vector2 TangentOf(SdfSpeechBubbleTipSide side) {
    // Opposite sides share a tangent, so a larger tip position means further right or further up
    // on both.
    return side == SdfSpeechBubbleTipSide::Bottom || side == SdfSpeechBubbleTipSide::Top ? Vector2(1, 0) : Vector2(0, 1);
}

template <class T>
void SdfSpeechBubble::Change(T& field, T value) {
    // Values arrive already limited, so asking for a tip angle of 95 when it is 80 redraws
    // nothing.
    if (AreClose(field, value)) return;
    field = value;
    SetAllDirty();
}

void SdfSpeechBubble::SetRadius(float radius) { Change(_radius, std::max(0.0f, radius)); }
void SdfSpeechBubble::SetFillColor(Color color) { Change(_fillColor, color); }
void SdfSpeechBubble::SetOutlineWidth(float width) { Change(_outlineWidth, std::max(0.0f, width)); }
void SdfSpeechBubble::SetOutlinePosition(SdfOutlinePosition position) { Change(_outlinePosition, position); }
void SdfSpeechBubble::SetOutlineColor(Color color) { Change(_outlineColor, color); }
void SdfSpeechBubble::SetTipEnabled(bool enabled) { Change(_tipEnabled, enabled); }
void SdfSpeechBubble::SetTipSide(SdfSpeechBubbleTipSide side) { Change(_tipSide, side); }
void SdfSpeechBubble::SetTipPosition(float position) { Change(_tipPosition, Clamp01(position)); }
void SdfSpeechBubble::SetTipWidth(float width) { Change(_tipWidth, std::max(0.0f, width)); }
void SdfSpeechBubble::SetTipLength(float length) { Change(_tipLength, std::max(0.0f, length)); }
void SdfSpeechBubble::SetTipAngle(float degrees) { Change(_tipAngle, std::clamp(degrees, -80.0f, 80.0f)); }
void SdfSpeechBubble::SetTipRoundness(float roundness) { Change(_tipRoundness, std::max(0.0f, roundness)); }

void SdfSpeechBubble::OnCreated() {
    // A material that was assigned beforehand is kept.
    if (GetMaterial()) return;
    SetMaterial(std::make_shared<Material>(GetEngine().Get<Assets>().Load<Shader>("Shaders/SpeechBubble.glsl")));
}

// The material holds the size as well, so new vertices alone would not do.
void SdfSpeechBubble::OnRectChanged() { SetAllDirty(); }

// The lower bound keeps an empty rectangle from giving a body without extent.
Vector2 SdfSpeechBubble::BodySize() const { return glm::max(PixelAdjustedRect().Size(), Vector2(MinimumSize)); }

float SdfSpeechBubble::CornerRadius(Vector2 size) const { return std::clamp(_radius, 0.0f, std::min(size.x, size.y) / 2); }

// How far the outline extends beyond the body's edge. A width of 4 gives 0 inside, 4 outside and 2
// otherwise.
float SdfSpeechBubble::OutlineReach() const {
    if (_outlinePosition == SdfOutlinePosition::Inside) return 0;
    return _outlinePosition == SdfOutlinePosition::Outside ? _outlineWidth : _outlineWidth / 2;
}

float SdfSpeechBubble::TipTravel(Vector2 size, SdfSpeechBubbleTipSide side) const {
    const float length = std::abs(Dot(size, TangentOf(side)));
    // How far the tip's middle may move either way from the middle of its side while clear of the
    // round corners. Length 200, radius 20, tip width 30 and roundness 5 leave 100 - 20 - 15 - 5 =
    // 60. Without room it is 0 and the tip stays in the middle.
    return std::max(0.0f, length / 2 - CornerRadius(size) - std::min(_tipWidth, length) / 2 - _tipRoundness);
}

SdfSpeechBubble::TipGeometry SdfSpeechBubble::Tip(Vector2 size) const {
    if (!_tipEnabled || _tipLength <= 0 || _tipWidth <= 0) return {};
    const Vector2 normal = NormalOf(_tipSide), tangent = TangentOf(_tipSide);
    const Vector2 half = tangent * (std::min(_tipWidth, std::abs(Dot(size, tangent))) / 2);
    // Position 0 to 1 becomes -1 to 1 times the travel: with a travel of 60, 0.75 lies 30 past the
    // middle.
    const Vector2 base = size / 2.0f * normal + tangent * (TipTravel(size, _tipSide) * (2 * _tipPosition - 1));
    const float angle = _tipAngle * std::numbers::pi_v<float> / 180;
    // The angle leans the tip from straight out towards the tangent. The length is measured along
    // the lean, so 20 at 30 degrees reaches about 17.3 outwards and 10 sideways.
    const Vector2 apex = base + (normal * std::cos(angle) + tangent * std::sin(angle)) * _tipLength;

    // The tip overlaps the body, so that no seam shows under the outline.
    const float depth = std::min(2 * _outlineWidth + _tipRoundness + 1, 0.9f * std::abs(Dot(size / 2.0f, normal)));
    const Vector2 a = Sink(base - half, apex, size, depth), b = Sink(base + half, apex, size, depth);

    const float around = Distance(apex, a) + Distance(a, b) + Distance(b, apex);
    // The cross product is twice the area, and divided by the perimeter it gives the radius of the
    // largest circle inside. A 3-4-5 triangle has 12 / 12 = 1.
    const float inradius = around > 0 ? std::abs(CrossOf(a - apex, b - apex)) / around : 0;
    // Staying a little below that radius keeps the three inset corners from meeting in one point.
    const float roundness = std::min(_tipRoundness, 0.95f * inradius);
    // The corners are moved in by the roundness, and whoever draws or measures the tip has to add
    // it again around them.
    return {true, Inset(apex, a, b, roundness), Inset(a, b, apex, roundness), Inset(b, apex, a, roundness), roundness};
}

// Follows the tip's edge into the body, but not out of it again through a round corner.
Vector2 SdfSpeechBubble::Sink(Vector2 base, Vector2 apex, Vector2 size, float depth) const {
    const Vector2 normal = NormalOf(_tipSide), tangent = TangentOf(_tipSide), way = Normalized(base - apex);
    const float middle = std::abs(Dot(tangent, size)) / 2, along = std::abs(Dot(base, tangent)), radius = CornerRadius(size);
    // Divides by the slope so that the point ends up depth below the side, however slanted the
    // edge. The bound limits the way to four times the depth on flat edges. Depth is captured by
    // reference, so each call uses its latest value.
    const auto sunk = [&] { return base + way * (depth / std::max(-Dot(normal, way), MinimumSinkDirection)); };
    for (int pass = 0; pass < SinkFitPasses; ++pass) {
        const Vector2 point = sunk();
        const float missing = std::max(0.0f, radius - depth);
        // Half the body's width at this depth, narrower within the corner's arc. Half width 100,
        // radius 20 and depth 8 give 80 + sqrt(400 - 144) = 96.
        const float reach =
            radius <= depth ? middle : middle - radius + std::sqrt(std::max(0.0f, radius * radius - missing * missing));
        const float spread = std::abs(Dot(tangent, point));
        if (reach >= spread) return point;
        // Shortens the depth in proportion to the sideways room. If the base is at 80, the point
        // at 100 and the reach 96, depth 8 becomes 8 * 16 / 20 = 6.4. A smaller depth also narrows
        // the reach, hence the repeated passes.
        depth = std::max(0.0f, depth * (reach - along) / std::max(spread - along, MinimumSinkSpread));
    }
    // After the last pass the newest depth is used without another check.
    return sunk();
}

void SdfSpeechBubble::OnPopulateMesh(MeshBuilder& builder) {
    const Vector2 size = BodySize(), centre = PixelAdjustedRect().Centre();
    const float reach = OutlineReach();
    // Anything outside the quad would be cut off, so it grows by the outline's reach: 200 x 100
    // with a reach of 4 spans -104 to 104 and -54 to 54.
    Vector2 min = -size / 2.0f - reach, max = size / 2.0f + reach;
    if (const TipGeometry tip = Tip(size); tip.Enabled)
        for (const Vector2& corner : {tip.Apex, tip.BaseA, tip.BaseB}) {
            // Adds the roundness that Tip took off the corners, and the outline around it.
            min = glm::min(min, corner - (reach + tip.Roundness));
            max = glm::max(max, corner + (reach + tip.Roundness));
        }
    builder.Clear();
    // The texture coordinates carry the offset from the body's centre, in the same units as the
    // size and tip corners in the material.
    builder.AddQuad(Rect::Between(centre + min, centre + max), Rect::Between(min, max), ToColor32(GetColor()));
}

const Material& SdfSpeechBubble::ModifiedMaterial(const Material& material) {
    // Each bubble writes to its own copy, as others may share the source material with different
    // values. The copy lasts until another source is passed in.
    if (!_instance || _source != &material) {
        _instance = std::make_unique<Material>(material);
        _instance->Name = material.Name + " (" + Object().Name + ")";
        _source = &material;
    }
    const Vector2 size = BodySize();
    const TipGeometry tip = Tip(size);
    _instance->SetVector("_Size", Padded(size));
    _instance->SetFloat("_Radius", _radius);
    _instance->SetColor("_FillColor", _fillColor);
    _instance->SetFloat("_OutlineWidth", _outlineWidth);
    // The shader receives the enum's number, so reordering the enum would change which position it
    // draws.
    _instance->SetFloat("_OutlinePosition", float(int(_outlinePosition)));
    _instance->SetColor("_OutlineColor", _outlineColor);
    _instance->SetFloat("_TipEnabled", tip.Enabled ? 1 : 0);
    _instance->SetVector("_TipApex", Padded(tip.Apex));
    _instance->SetVector("_TipBaseA", Padded(tip.BaseA));
    _instance->SetVector("_TipBaseB", Padded(tip.BaseB));
    _instance->SetFloat("_TipRoundness", tip.Roundness);
    return *_instance;
}
