/*
 * Moves the agents in the navigation phase and finds meshes near a point among the enabled
 * surfaces.
 */
#include "Navigation/NavMeshes.h"

#include "Loop/Loop.h"
#include "Navigation/Detour/Crowd.h"
#include "Navigation/Detour/NavMesh.h"
#include "Navigation/NavMeshAgent.h"
#include "Navigation/NavMeshSurface.h"

NavMeshes::NavMeshes(Loop& loop) {
    loop.On(Phase::Navigation, *this, [this, &loop] { Step(loop.Time().Delta()); });
}

std::optional<Vector3> NavMeshes::SamplePosition(const Vector3& point, float maxDistance) const {
    const auto mesh = MeshNear(point, maxDistance);
    if (!mesh) return std::nullopt;
    return mesh->Nearest(point, maxDistance)->Position;
}

std::shared_ptr<NavMesh> NavMeshes::MeshNear(const Vector3& point, float maxDistance) const {
    // The first surface within reach wins, even if a later one is nearer. Asking builds a mesh
    // that doesn't exist yet.
    for (NavMeshSurface* surface : _surfaces)
        if (const auto& mesh = surface->GetMesh(); mesh && mesh->Nearest(point, maxDistance)) return mesh;
    return nullptr;
}

void NavMeshes::Step(float seconds) {
    if (_agents.empty() || seconds <= 0) return;
    // Walkers are moved and parted first, so that objects get their final places.
    MoveCrowd(_walkers, seconds);
    for (NavMeshAgent* agent : _agents) agent->MoveObject(seconds);
}
