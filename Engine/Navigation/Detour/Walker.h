#pragma once
#include "Navigation/Detour/NavMesh.h"
#include "Navigation/WalkSettings.h"

#include <span>

#include <recastnavigation/DetourLocalBoundary.h>
#include <recastnavigation/DetourObstacleAvoidance.h>
#include <recastnavigation/DetourPathCorridor.h>

// An agent as the mesh knows it: a circle that follows its path and can never leave the polygons.
class Walker {
public:
    Walker(std::shared_ptr<NavMesh> mesh, const NavMesh::Point& start, const WalkSettings& settings);

    bool FindPath(const Vector3& destination);
    void DropPath();

    // One frame: all choose their velocities, then all move.
    void Steer(std::span<Walker* const> crowd);
    void Move(float seconds);
    void PushBy(const Vector3& offset);

    Vector3 Position() const;
    const Vector3& Velocity() const { return _velocity; }
    float RemainingDistance() const { return _remainingDistance; }
    bool IsWalking() const { return _hasPath && !IsStopped; }

    const WalkSettings& Settings;
    bool IsStopped = false;

private:
    void FollowPath();
    Vector3 AvoidingVelocity(std::span<Walker* const> crowd);
    void AddWalls();
    void WatchProgress(float seconds);

    std::shared_ptr<NavMesh> _mesh;
    dtPathCorridor _corridor;
    dtLocalBoundary _walls;
    dtObstacleAvoidanceQuery _avoidance;

    bool _hasPath = false;
    Vector3 _nextCorner{0};
    float _remainingDistance = 0;
    Vector3 _desiredVelocity{0};  // straight along the path
    Vector3 _chosenVelocity{0};   // around the others
    Vector3 _velocity{0};

    float _distanceAtLastProgress = 0, _secondsWithoutProgress = 0;
};
