#pragma once
#include "Maths/Vector.h"
#include "Tasks/Living.h"

#include <memory>
#include <optional>
#include <vector>

class Loop;
class NavMesh;
class NavMeshAgent;
class NavMeshSurface;
class Walker;

// Knows where one can walk in the loaded scenes, and moves the agents there once a frame.
class NavMeshes final : public Living {
public:
    explicit NavMeshes(Loop& loop);

    // The nearest point on a navigation mesh, if one lies within that distance.
    std::optional<Vector3> SamplePosition(const Vector3& point, float maxDistance) const;

private:
    friend class NavMeshAgent;
    friend class NavMeshSurface;
    std::shared_ptr<NavMesh> MeshNear(const Vector3& point, float maxDistance) const;
    void Step(float seconds);

    std::vector<NavMeshSurface*> _surfaces;  // the active ones
    std::vector<NavMeshAgent*> _agents;      // those that stand on a mesh
    std::vector<Walker*> _walkers;           // one for each agent
};
