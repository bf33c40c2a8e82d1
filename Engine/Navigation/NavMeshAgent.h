// Walks its object across the navigation mesh, around obstacles and other agents. It joins the mesh when it becomes active,
// if one lies within a metre. While it isn't on a mesh it stands still, whatever it is told.
#pragma once
#include "Maths/Vector.h"
#include "Navigation/WalkSettings.h"
#include "Records/Members.h"
#include "Scene/Component.h"

class Walker;

class NavMeshAgent final : public Component {
public:
    NavMeshAgent();
    ~NavMeshAgent() override;

    bool IsOnNavMesh() const { return _walker != nullptr; }

    // The path to a place that can't be reached ends as near to it as possible. One that others block for some seconds ends
    // where the agent stands. False when the destination is nowhere near the mesh.
    bool SetDestination(const Vector3& destination);
    void ResetPath();
    // Puts it there at once, without a path. False when that is off the mesh.
    bool Warp(const Vector3& position);
    // A stopped agent keeps its path.
    bool IsStopped() const;
    void SetStopped(bool isStopped);

    // Paths are found inside SetDestination, so the remaining distance is right at once. It is 0 without a path.
    bool PathPending() const { return false; }
    float RemainingDistance() const;
    Vector3 Velocity() const;

    WalkSettings Settings;
    // Switch these off to place or turn the object yourself. The others still avoid the place where the agent believes it is.
    bool UpdatePosition = true, UpdateRotation = true;

protected:
    void OnEnabled() override;
    void OnDisabled() override { LeaveMesh(); }

private:
    friend class NavMeshes;
    bool JoinMesh(const Vector3& position);
    void LeaveMesh();
    void MoveObject(float seconds);

    std::unique_ptr<Walker> _walker;

public:
    using Serialised = Members<NavMeshAgent, &NavMeshAgent::Settings>;
};
