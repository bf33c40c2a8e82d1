#pragma once
#include "Canvas/RectTransform.h"
#include "Scene/SceneObject.h"

enum class RandomOffsetShapes { Circle, Square, HorizontalLine, VerticalLine };

// Where an object is and how it looks there. Position and rotation count in the world.
struct PathPose {
    Vector3 Position{0, 0, 0}, Scale{1, 1, 1};
    Vector2 RectSize{100, 100};
    Quaternion Rotation = NoRotation;

    static PathPose Of(const SceneObject& object);
};

// A point of a path: an object, the object of a proxy, or else a fixed position.
class PathNode {
public:
    Vector3 LocalOffset{0, 0, 0};      // drawn at random by Cache; counts in the world
    float Distance = 0;                // the length of the segment that starts here
    float FracStart = 0, FracEnd = 0;  // that segment's share of the progress
    std::optional<PathPose> Cached;    // where Cache has frozen the node

    void SetTarget(Ref<SceneObject> target);
    void SetTarget(std::string proxyIdentifier);
    void SetRadius(int radius) { _radius = float(radius); }

    void Refresh();  // looks for the object, unless it is known
    void Cache();
    bool HasTarget() const { return bool(_resolved); }
    bool HasRectTarget() const { return RectTarget() != nullptr; }
    RectTransform* RectTarget() const { return _resolved ? _resolved->Find<RectTransform>() : nullptr; }
    PathPose FinalPose() const;  // without the offset
    Vector3 FinalPosition() const { return FinalPose().Position; }
    Vector3 FinalScale() const { return FinalPose().Scale; }
    Vector2 FinalRectSize() const { return FinalPose().RectSize; }
    Quaternion FinalRotation() const { return FinalPose().Rotation; }
    Vector3 Point() const { return FinalPosition() + LocalOffset; }

private:
    Vector3 DrawOffset() const;

    bool _useProxyIdentifier = false;
    Ref<SceneObject> _targetTransform;
    std::string _proxyIdentifier;
    Vector3 _fallbackPosition{0, 0, 0};
    RandomOffsetShapes _shape = RandomOffsetShapes::Circle;
    float _radius = 0;
    bool _cacheValuesOnPlay = false;  // the node stays where it was at Cache

    Ref<SceneObject> _resolved;

public:
    using Serialised =
        Members<PathNode, &PathNode::_useProxyIdentifier, &PathNode::_targetTransform, &PathNode::_proxyIdentifier,
                &PathNode::_fallbackPosition, &PathNode::_shape, &PathNode::_radius, &PathNode::_cacheValuesOnPlay>;
};
