#pragma once
#include "FlowImage/FlowImageComponent.h"

// A thick line through points of the world: straight with rounded turns, or as a curve. It follows its nodes when they move.
// A straight line starts half its width before the first node.
class LineCore final : public FlowImageCore, public ILateUpdate {
public:
    enum class LineTypes { Straight, CatmullRom };

    bool ObserveFillAmount() const { return _observeFillAmount; }
    void SetObserveFillAmount(bool observe) { Change(_observeFillAmount, observe); }
    // Two or more locations take the place of the objects.
    void SetNodeLocations(std::vector<Vector3> positions) { Change(_nodeLocations, std::move(positions)); }
    void SetNodeTransforms(std::vector<Ref<SceneObject>> objects) { Change(_nodeTransforms, std::move(objects)); }

    void OnPopulateMesh(MeshBuilder& builder) override;
    void LateUpdate() override;

protected:
    void OnEnabled() override { _uv = OuterUv({}); }

private:
    struct Point {
        Vector2 Position;
        float Drawn;  // how much of the step that leads here lies within the fill; below 0 if the fill ended before it
    };

    std::vector<Vector3> Nodes() const;
    std::vector<Point> ToPoints(const std::vector<Vector3>& positions) const;
    std::uint64_t Revision() const;
    void GenerateTrail(MeshBuilder& builder, const std::vector<Point>& points) const;
    void GenerateCurve(MeshBuilder& builder, const std::vector<Point>& points) const;
    Vector2 AddTurn(MeshBuilder& builder, Vector2 middle, Vector2& side, float degrees) const;
    void AddQuad(MeshBuilder& builder, Vector2 start, Vector2 startSide, Vector2 end, Vector2 endSide, float drawn) const;

    float _width = 50;
    LineTypes _lineType = LineTypes::Straight;
    int _curveInterval = 20;        // samples of a curve from one node to the next
    int _cornerResolution = 12;     // segments that a full turn of a straight line would get
    float _collapseThreshold = 25;  // a straight line passes over nodes closer than this; about half the width is best
    std::vector<Ref<SceneObject>> _nodeTransforms;
    bool _observeFillAmount = false;

    std::vector<Vector3> _nodeLocations;
    Rect _uv;
    std::uint64_t _builtRevision = 0;

    using Self = LineCore;

public:
    using Serialised = Members<Self, &Self::_width, &Self::_lineType, &Self::_curveInterval, &Self::_cornerResolution,
                               &Self::_collapseThreshold, &Self::_nodeTransforms, &Self::_observeFillAmount>;
};
