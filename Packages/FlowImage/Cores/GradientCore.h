#pragma once
#include "FlowImage/FlowImageComponent.h"
#include "FlowImage/Geometry/NineSlice.h"
#include "Maths/Gradient.h"
#include "Scene/IFileReadListener.h"

// Fills the rectangle with a gradient: in bands from key to key, or in rings around a centre.
// Only plain bands are multiplied by the image's color, and nothing is drawn beyond the last key.
class GradientCore final : public FlowImageCore, public IFileReadListener {
public:
    enum class Direction { Horizontal, Vertical, Radial };
    using Stops = std::vector<GradientColorKey>;  // by time; these colors have their alpha
    // Where two slice lines cross, and the gradient's time there.
    struct NineSlicePoint {
        Vector2 Position, UV;
        float GradientTVal;
    };

    const Gradient& GetGradient() const { return _gradient; }
    Direction GradientDirection() const { return _gradientDirection; }
    Vector2 RadialCenterFraction() const { return _radialCenterFraction; }
    int NumHorizontalSegments() const { return _numHorizontalSegments; }
    void SetGradient(Gradient gradient);
    void SetRadialCenterFraction(Vector2 fraction) { Change(_radialCenterFraction, glm::clamp(fraction, 0.0f, 1.0f)); }
    void SetNumHorizontalSegments(int segments) { Change(_numHorizontalSegments, segments); }

    void OnPopulateMesh(MeshBuilder& builder) override;
    void OnFileRead() override { RefreshGradientKeys(_stops, _gradient); }

    // One for each time at which the color or the alpha has a key.
    static void RefreshGradientKeys(Stops& stops, const Gradient& gradient) { stops = StopsOf(gradient); }
    using FlowImageCore::GetColor;
    static Color GetColor(const Gradient& gradient, float time, bool isReversed) {
        return gradient.At(isReversed ? 1 - time : time);
    }
    static Rect GetDrawingDimensions(const Image* image) { return image ? image->PixelAdjustedRect() : Rect(); }

    static void PopulateRectangularMesh(MeshBuilder& builder, const Rect& rect, const Rect& uv, const Stops& stops,
                                        Direction direction, bool isReversed, Color multiplyColor);
    // The mesh is centred on the origin.
    static void PopulateRadialMesh(MeshBuilder& builder, Vector2 size, const Rect& uv, Vector2 centerFraction,
                                   int horizontalSegments, const Stops& stops, const Gradient& gradient);

    // The slice lines are counted along the gradient and across it.
    static Vector2 GetNinesliceVertexPosition(Direction direction, const NineSlice& slices, int along, int across);
    static Vector2 GetVertexUV(Direction direction, const NineSlice& slices, int along, int across);
    // Draws the part of the cell from `a` to `b` that lies between two times of the gradient.
    static void DrawNinesliceSegment(const Gradient& gradient, Direction direction, bool isReversed, MeshBuilder& builder,
                                     const NineSlicePoint& a, const NineSlicePoint& b, float startTime, float endTime);
    static void AddNinesliceQuad(Direction direction, MeshBuilder& builder, Vector2 posMin, Vector2 posMax, Color32 colorA,
                                 Color32 colorB, Vector2 uvMin, Vector2 uvMax);

private:
    static Stops StopsOf(const Gradient& gradient);
    void PopulateRectangularMeshNineSliced(MeshBuilder& builder) const;

    Gradient _gradient;
    Direction _gradientDirection = Direction::Horizontal;
    bool _gradientReversed = false;  // of bands
    Vector2 _radialCenterFraction{0.5f, 0.5f};
    int _numHorizontalSegments = 5;  // rays of the rings that end on the top edge

    Stops _stops = StopsOf(_gradient);

    using Self = GradientCore;

public:
    using Serialised = Members<Self, &Self::_gradient, &Self::_gradientDirection, &Self::_gradientReversed,
                               &Self::_radialCenterFraction, &Self::_numHorizontalSegments>;
};
