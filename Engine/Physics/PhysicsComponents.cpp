/*
 * Registers the collider shapes and the rigid body. Their base, Collider, is abstract and can't be
 * created, so it isn't among them.
 */
#include "Physics/PhysicsComponents.h"

#include "Physics/BoxCollider.h"
#include "Physics/CapsuleCollider.h"
#include "Physics/MeshCollider.h"
#include "Physics/RigidBody.h"
#include "Physics/SphereCollider.h"
#include "Scene/ComponentTypes.h"

void AddPhysicsComponents(ComponentTypes& types) {
    types.Add<BoxCollider>();
    types.Add<CapsuleCollider>();
    types.Add<MeshCollider>();
    types.Add<RigidBody>();
    types.Add<SphereCollider>();
}
