#pragma once
#include "Physics/Bullet/BulletShape.h"
#include "Physics/Physics.h"

class btDiscreteDynamicsWorld;
class btRigidBody;

// What stands for a collider in Bullet's world.
class BulletCollider {
public:
    BulletCollider(Collider& owner, btDiscreteDynamicsWorld& world);
    ~BulletCollider();

    Collider& Owner() const { return _owner; }
    btRigidBody& Body() const { return *_body; }

    // Takes the collider's present pose and size. The first call puts it into the world.
    void Follow();
    std::optional<RayHit> Cast(const Ray& ray) const;

    // Takes a rigid body's kind and velocities before a step. Without one it stands fast.
    void Obey(const RigidBody* body);
    void TellVelocities(RigidBody& body) const;
    // Moves the object to where the simulation had it then.
    void PoseObject(float secondsAgo);

private:
    enum class Motion { Static, Kinematic, Dynamic };
    void Enter();

    Collider& _owner;
    btDiscreteDynamicsWorld& _world;
    BulletShape _shape;
    std::unique_ptr<btRigidBody> _body;
    Motion _motion = Motion::Static;
    std::optional<unsigned> _revision;  // of the transform; none until it is in the world
};
