#pragma once
#include "Maths/Vector.h"
#include "Records/Members.h"
#include "Scene/Component.h"

// Lets the collider of its object fall, bump into others and lie on them. Colliders without one never give way.
// Moving the object by hand puts the body there.
class RigidBody final : public Component {
public:
    float Mass() const { return _mass; }
    bool IsRotationFrozen() const { return _freezeRotation; }

    // A kinematic body stays where it is put, and pushes others aside.
    bool IsKinematic() const { return _isKinematic; }
    void SetKinematic(bool isKinematic);

    Vector3 LinearVelocity{0}, AngularVelocity{0};  // metres and radians a second

protected:
    void OnEnabled() override;
    void OnDisabled() override;

private:
    float _mass = 1;
    bool _isKinematic = false, _freezeRotation = false;

public:
    using Serialised = Members<RigidBody, &RigidBody::_mass, &RigidBody::_isKinematic, &RigidBody::_freezeRotation>;
};
