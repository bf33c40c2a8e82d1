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

    void OnPopulateMesh(MeshBuilder& builder, const ShapeFill& fill) override;
    void LateUpdate() override;

private:
    std::vector<Vector3> Nodes() const;
    std::vector<Vector2> Path() const;  // in the image's own space
    std::uint64_t Revision() const;
    // Both draw a certain length of the path.
    void GenerateTrail(MeshBuilder& builder, const ShapeFill& fill, std::span<const Vector2> path, float length) const;
    void GenerateCurve(MeshBuilder& builder, const ShapeFill& fill, std::span<const Vector2> path, float length) const;
    Vector2 AddTurn(MeshBuilder& builder, const ShapeFill& fill, Vector2 middle, Vector2& side, float degrees) const;
    void AddQuad(MeshBuilder& builder, const ShapeFill& fill, Vector2 start, Vector2 startSide, Vector2 end, Vector2 endSide,
                 float drawn) const;

    float _width = 50;
    LineTypes _lineType = LineTypes::Straight;
    int _curveInterval = 20;        // samples of a curve from one node to the next
    int _cornerResolution = 12;     // segments that a full turn of a straight line would get
    float _collapseThreshold = 25;  // a straight line passes over nodes closer than this; about half the width is best
    std::vector<Ref<SceneObject>> _nodeTransforms;
    bool _observeFillAmount = false;

    std::vector<Vector3> _nodeLocations;
    std::uint64_t _builtRevision = 0;

    using Self = LineCore;

public:
    using Serialised = Members<Self, &Self::_width, &Self::_lineType, &Self::_curveInterval, &Self::_cornerResolution,
                               &Self::_collapseThreshold, &Self::_nodeTransforms, &Self::_observeFillAmount>;
};
