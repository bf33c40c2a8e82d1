/*
 * Enters a body into the physics world while it is enabled, and stops it when it becomes
 * kinematic.
 */
#include "Physics/RigidBody.h"

#include "Physics/Physics.h"
#include "Runtime/Engine.h"

void RigidBody::SetKinematic(bool isKinematic) {
    _isKinematic = isKinematic;
    // Otherwise its old velocity would go to Bullet again before the next step.
    if (isKinematic) LinearVelocity = AngularVelocity = Vector3(0);
}

void RigidBody::OnEnabled() { GetEngine().Get<Physics>().Add(*this); }
void RigidBody::OnDisabled() { GetEngine().Get<Physics>().Remove(*this); }
