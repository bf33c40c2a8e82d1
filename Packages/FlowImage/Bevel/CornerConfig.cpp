/*
 * Reads a corner's flags and turns its settings into a list of points from the horizontal edge to
 * the vertical one. OffsetCount and Offset test the shapes in the same order and both rely on
 * GetSegmentCount, so a change to one must be matched in the other.
 */
#include "FlowImage/Bevel/CornerConfig.h"

#include "FlowImage/Geometry/PlaneMaths.h"

#include <map>

// Names combine by bits, so their order and repeats don't matter: Round with AbsoluteSegments is 4
// | 256 = 260. An unknown name fails.
void JsonForm<CornerFlags>::Read(const Json& json, CornerFlags& flags, const JsonPlace& place) {
    static const std::map<std::string_view, int> names{{"None", CornerFlags::None},
                                                       {"Square", CornerFlags::Square},
                                                       {"Straight", CornerFlags::Straight},
                                                       {"Round", CornerFlags::Round},
                                                       {"Bezier", CornerFlags::Bezier},
                                                       {"ManualPoints", CornerFlags::ManualPoints},
                                                       {"OutlinePoints", CornerFlags::OutlinePoints},
                                                       {"AbsoluteSegments", CornerFlags::AbsoluteSegments},
                                                       {"EqualOffsets", CornerFlags::EqualOffsets}};
    flags = {int(json.Integer())};
    if (json.GetKind() == Json::Kind::Integer) return;
    for (const Json& name : place.ItemsOf(json)) {
        const auto found = names.find(name.Text());
        if (found == names.end()) place.Fail("the name of a corner's flag", name);
        flags.Bits |= found->second;
    }
}

bool CornerConfig::IsShown() const {
    if (IsNone()) return false;
    // Comes before the test of Inset, which MigrateManualPoints leaves at zero.
    if (IsOutlinePoints()) return !Points.empty();
    if (Inset.x <= 0 || Inset.y <= 0) return false;
    return !IsRounded() || (IsAbsoluteSegments() ? Segments : Resolution) > 0;
}

int CornerConfig::GetSegmentCount(float arcTotalAngle) const {
    const float radius = std::max(Inset.x, Inset.y);
    // No more segments than the larger inset has units: 8 segments at an inset of 1.5 become 2.
    if (IsAbsoluteSegments()) return Segments <= 0 ? 1 : std::min(Segments, ToWhole(std::ceil(radius)));
    // Arc length over Resolution: a quarter turn at an inset of 20 and a Resolution of 4 gives
    // 7.85, so 8. A zero inset gives 0.
    return Resolution <= 0 ? 1 : ToWhole(std::ceil(arcTotalAngle / (float(Resolution) / radius)));
}

Vector2 CornerConfig::BezierPoint(Vector2 start, Vector2 corner, Vector2 end, float fraction) const {
    const float pull = Clamp01(BezierFactor);
    // From (20, 0) to (0, 20) around (0, 0) with a pull of 0.85, the inner points are (3, 0) and
    // (0, 3), and half way the result is (5.75, 5.75).
    return Mix(Mix(start, Mix(start, corner, pull), fraction), Mix(Mix(end, corner, pull), end, fraction), Clamp01(fraction));
}

int CornerConfig::OffsetCount() const {
    if (IsStraight()) return 2;
    if (IsSquare()) return 3;
    if (IsOutlinePoints()) return int(Points.size());
    return IsRounded() ? GetSegmentCount(HalfPi) + 1 : 1;
}

Vector2 CornerConfig::Offset(int index, bool isReversed) const {
    const Vector2 start(Inset.x, 0), end(0, Inset.y);
    const auto place = [&](int last) { return isReversed ? last - index : index; };
    if (IsStraight()) return std::array{start, end}.at(place(1));
    if (IsSquare()) return std::array{start, Inset, end}.at(place(2));
    if (IsRounded()) {
        // At least 1, because a zero inset gives no segments and the next line divides by this.
        const int count = std::max(GetSegmentCount(HalfPi), 1);
        const float fraction = float(place(count)) / float(count);
        if (IsBezier()) return BezierPoint(start, {0, 0}, end, fraction);
        // Runs from (Inset.x, 0) to (0, Inset.y); half way, an inset of 20 gives about 5.86 on
        // both axes.
        return Inset * (1.0f - Vector2(std::sin(fraction * HalfPi), std::cos(fraction * HalfPi)));
    }
    if (!IsOutlinePoints() || Points.empty() || index >= std::ssize(Points)) return {0, 0};
    return Points.at(place(int(Points.size()) - 1));
}

void CornerConfig::Validate() {
    Inset = glm::max(Inset, Vector2(0, 0));
    if (BezierFactor <= 0) BezierFactor = DefaultBezierFactor;
}

// The older points lie between the two ends, run the other way, and are fractions of the inset that count from the inner corner.
void CornerConfig::MigrateManualPoints() {
    if (!Flags.Has(CornerFlags::ManualPoints)) return;
    std::vector<Vector2> outline{{Inset.x, 0}};
    // With an inset of (10, 20), the point (0.2, 0.5) becomes (8, 10). Inset may be cleared only
    // after this.
    for (auto point = Points.rbegin(); point != Points.rend(); ++point) outline.push_back((1.0f - *point) * Inset);
    outline.emplace_back(0, Inset.y);
    Points = std::move(outline);
    Inset = {0, 0};
    Flags.Bits = (Flags.Bits & ~CornerFlags::ManualPoints) | CornerFlags::OutlinePoints;
}
