#pragma once
#include "Navigation/NavMeshShape.h"
#include "Records/Members.h"
#include "Scene/Component.h"

class NavMesh;

// Marks the box or mesh collider on its object as something to walk on.
class WalkableGround final : public Component {};

// Builds a navigation mesh, once, from the active colliders below it: WalkableGround is walked on, and every other collider
// is an obstacle, but for triggers and the agents' own.
class NavMeshSurface final : public Component {
public:
    // Null where there is nothing to walk on.
    const std::shared_ptr<NavMesh>& GetMesh();

protected:
    void OnEnabled() override;
    void OnStarted() override { GetMesh(); }
    void OnDisabled() override;

private:
    NavMeshSettings _settings;
    std::optional<std::shared_ptr<NavMesh>> _mesh;

public:
    using Serialised = Members<NavMeshSurface, &NavMeshSurface::_settings>;
};
