/*
 * Ties a component to a walker on the navigation mesh: commands go to the walker, and its position
 * and heading come back to the object. The walker exists only while the agent is on a mesh, so
 * commands check for it first. NavMeshes holds bare pointers to both, which JoinMesh adds and
 * LeaveMesh removes together.
 */
#include "Navigation/NavMeshAgent.h"

#include "Maths/Turning.h"
#include "Navigation/Detour/Walker.h"
#include "Navigation/NavMeshes.h"
#include "Runtime/Engine.h"
#include "Scene/Transform.h"

namespace {

constexpr float JoinDistance = 1;
constexpr float LeastSpeedForHeading = 0.2f;  // below it, sidesteps would spin the body round

}  // namespace

NavMeshAgent::NavMeshAgent() = default;
NavMeshAgent::~NavMeshAgent() = default;

bool NavMeshAgent::SetDestination(const Vector3& destination) { return _walker && _walker->FindPath(destination); }

void NavMeshAgent::ResetPath() {
    if (_walker) _walker->DropPath();
}

bool NavMeshAgent::Warp(const Vector3& position) {
    // If no mesh is near, the agent keeps its old walker and path.
    if (!IsActive() || !JoinMesh(position)) return false;
    GetTransform().SetPosition(_walker->Position());
    return true;
}

bool NavMeshAgent::IsStopped() const { return _walker && _walker->IsStopped; }

void NavMeshAgent::SetStopped(bool isStopped) {
    if (_walker) _walker->IsStopped = isStopped;
}

float NavMeshAgent::RemainingDistance() const { return _walker ? _walker->RemainingDistance() : 0; }
Vector3 NavMeshAgent::Velocity() const { return _walker ? _walker->Velocity() : Vector3(0); }

void NavMeshAgent::OnEnabled() { JoinMesh(GetTransform().Position()); }

bool NavMeshAgent::JoinMesh(const Vector3& position) {
    auto& meshes = GetEngine().Get<NavMeshes>();
    const auto mesh = meshes.MeshNear(position, JoinDistance);
    if (!mesh) return false;

    // Read before LeaveMesh destroys the old walker, since a new one starts out not stopped. The
    // path isn't carried over.
    const bool isStopped = IsStopped();
    LeaveMesh();
    // Nearest can't come back empty here, because MeshNear chose the mesh by the same question.
    _walker = std::make_unique<Walker>(mesh, *mesh->Nearest(position, JoinDistance), Settings);
    _walker->IsStopped = isStopped;
    meshes._agents.push_back(this);
    meshes._walkers.push_back(_walker.get());
    return true;
}

void NavMeshAgent::LeaveMesh() {
    if (!_walker) return;
    auto& meshes = GetEngine().Get<NavMeshes>();
    std::erase(meshes._agents, this);
    std::erase(meshes._walkers, _walker.get());
    _walker.reset();
}

// Needs a walker, which every agent listed in NavMeshes has.
void NavMeshAgent::MoveObject(float seconds) {
    Transform& place = GetTransform();
    if (UpdatePosition) place.SetPosition(_walker->Position());
    if (UpdateRotation && Length(Velocity()) > LeastSpeedForHeading)
        place.SetRotation(RotateTowards(place.Rotation(), LookRotation(Velocity()), Settings.AngularSpeed * seconds));
}
