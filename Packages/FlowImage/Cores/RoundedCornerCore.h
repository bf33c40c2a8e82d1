#pragma once
#include "FlowImage/FlowImageComponent.h"

// A rectangle with circular corners: the light alternative to BevelCore, without slicing or tiling.
class RoundedCornerCore final : public FlowImageCore {
public:
    float Radius() const { return _radius; }
    bool PerCornerRadius() const { return _perCornerRadius; }
    float TopLeftRadius() const { return _topLeftRadius; }
    float TopRightRadius() const { return _topRightRadius; }
    float BottomRightRadius() const { return _bottomRightRadius; }
    float BottomLeftRadius() const { return _bottomLeftRadius; }
    int CornerSegments() const { return _cornerSegments; }
    void SetRadius(float radius) { Change(_radius, radius); }
    void SetPerCornerRadius(bool perCorner) { Change(_perCornerRadius, perCorner); }
    void SetTopLeftRadius(float radius) { Change(_topLeftRadius, radius); }
    void SetTopRightRadius(float radius) { Change(_topRightRadius, radius); }
    void SetBottomRightRadius(float radius) { Change(_bottomRightRadius, radius); }
    void SetBottomLeftRadius(float radius) { Change(_bottomLeftRadius, radius); }
    void SetCornerSegments(int segments) { Change(_cornerSegments, segments); }

    void OnPopulateMesh(MeshBuilder& builder, const ShapeFill& fill) override;
    // Appends the points of one corner: only the centre if it has no radius. Angles are in radians.
    void AddCornerArc(std::vector<Vector2>& points, Vector2 centre, float radius, float startAngle, float endAngle) const;
    static Vector2 MapUV(Vector2 position, const Rect& rect, const Rect& uvs);

private:
    float _radius = 20;
    bool _perCornerRadius = false;
    float _topLeftRadius = 20, _topRightRadius = 20, _bottomRightRadius = 20, _bottomLeftRadius = 20;
    int _cornerSegments = 8;  // at least 2 are drawn

    std::vector<Vector2> _outline;  // kept so that a rebuild allocates nothing

    using Self = RoundedCornerCore;

public:
    using Serialised = Members<Self, &Self::_radius, &Self::_perCornerRadius, &Self::_topLeftRadius, &Self::_topRightRadius,
                               &Self::_bottomRightRadius, &Self::_bottomLeftRadius, &Self::_cornerSegments>;
};
