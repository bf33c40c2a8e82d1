#pragma once
#include "Maths/Vector.h"
#include "Records/JsonForm.h"

#include <vector>

// In files a number, or a list of names: ["Round", "AbsoluteSegments"].
struct CornerFlags {
    enum : int {
        None = 0,
        Square = 1,    // a rectangular notch
        Straight = 2,  // a chamfer
        Round = 4,
        Bezier = 8,         // together with Round
        ManualPoints = 16,  // of older files; reading turns it into OutlinePoints
        OutlinePoints = 32,
        AnyCut = 63,
        AbsoluteSegments = 256,
        EqualOffsets = 512,  // for editing tools
    };

    int Bits = None;

    bool Has(int flag) const { return (Bits & flag) != 0; }
};

template <>
struct JsonForm<CornerFlags> {
    static void Read(const Json& json, CornerFlags& flags, const JsonPlace& place);
    static Json Write(const CornerFlags& flags, Dialect) { return flags.Bits; }
};

// The shape of one corner of a bevel, described as if it were the bottom left one.
struct CornerConfig {
    static constexpr float DefaultBezierFactor = 0.85f;

    CornerFlags Flags;
    Vector2 Inset{0, 0};  // how far it reaches along the horizontal and the vertical edge
    int Resolution = 4;   // canvas units for each segment of a curve
    int Segments = 2;     // in its place, with AbsoluteSegments
    float BezierFactor = DefaultBezierFactor;
    std::vector<Vector2> Points;  // inwards from the rectangle's corner, from the horizontal edge to the vertical one

    bool IsNone() const { return !Flags.Has(CornerFlags::AnyCut); }
    bool IsSquare() const { return Flags.Has(CornerFlags::Square); }
    bool IsStraight() const { return Flags.Has(CornerFlags::Straight); }
    bool IsRounded() const { return Flags.Has(CornerFlags::Round); }
    bool IsBezierOrSinusoidal() const { return IsRounded(); }
    bool IsSinusoidal() const { return IsRounded() && !Flags.Has(CornerFlags::Bezier); }
    bool IsBezier() const { return IsRounded() && Flags.Has(CornerFlags::Bezier); }
    bool IsOutlinePoints() const { return Flags.Has(CornerFlags::OutlinePoints); }
    bool IsAbsoluteSegments() const { return Flags.Has(CornerFlags::AbsoluteSegments); }

    bool HasDent() const { return IsSquare() || IsOutlinePoints(); }  // or may have one
    bool IsShown() const;                                             // else it is a plain right angle
    Vector2 CorrectedInset() const { return IsShown() ? Inset : Vector2(0, 0); }
    int GetSegmentCount(float arcTotalAngle) const;
    // A point of a Bézier corner that runs from `start` to `end` past the rectangle's corner.
    Vector2 BezierPoint(Vector2 start, Vector2 corner, Vector2 end, float fraction) const;

    // The corner as a list of points, like Points.
    int OffsetCount() const;
    Vector2 Offset(int index, bool isReversed) const;

    void Validate();
    void MigrateManualPoints();
};
