#pragma once
#include "AnimSequencer/Actions/UIAnimCustomActionComponent.h"
#include "AnimSequencer/Paths/PathNode.h"

// Moves an object along a curve through its nodes, or along a Bezier curve that has them as control points.
class FlowCustomTransformPathAction final : public UIAnimCustomActionComponent {
public:
    enum class CurveTypes { CatmullRom, Bezier };
    // How a spline's progress is spread over its segments: evenly, by their chords, or by their sampled lengths.
    enum class DistanceCalculations { None, Cheap, Expensive };
    struct Settings {
        bool RespectRotation = false, RespectRectSize = false, RespectScale = false;  // taken over from node to node
        CurveTypes CurveType = CurveTypes::CatmullRom;
        DistanceCalculations DistanceCalc = DistanceCalculations::Cheap;
        int Iterations = 10;  // only stored
    };

    SceneObject& Target() const { return _target ? *_target : Object(); }
    RectTransform* RectTarget() const { return Target().Find<RectTransform>(); }
    std::vector<PathNode>& GetPathNodes() { return _pathTargets; }
    // Takes an object or a proxy's identifier, and counts from the next CacheValues on. An index without a node is ignored.
    void SetPathTarget(int index, const auto& target, std::optional<int> radius = {}) {
        if (index < 0 || index >= std::ssize(_pathTargets)) return;
        _pathTargets[index].SetTarget(target);
        if (radius) _pathTargets[index].SetRadius(*radius);
    }

    void CacheValues() override;
    void ResetToCache() override { Show(_cached); }
    void PrepareState() override;
    void PerformAction(float easedValue) override;
    bool AllowsOvershoot() const override { return _settings.CurveType != CurveTypes::Bezier; }

private:
    struct Place {
        int Segment;
        float Fraction;
    };

    bool IsMeasured() const;
    void MeasureSegments();
    float LengthOf(int segment) const;
    Place PlaceAt(float progress) const;
    const PathNode& Node(int index) const;
    Vector3 SplineAt(Place place) const;
    Vector3 BezierAt(float progress);
    void Show(const PathPose& pose) const;

    Ref<SceneObject> _target;  // by default the own object
    std::vector<PathNode> _pathTargets;
    Settings _settings;

    PathPose _cached;
    std::vector<Vector3> _controlPoints;  // kept so that a frame allocates nothing

    using Self = FlowCustomTransformPathAction;

public:
    using Serialised = Members<Self, &Self::_target, &Self::_pathTargets, &Self::_settings>;
};
