#pragma once
#include "Physics/Bullet/BulletShape.h"
#include "Physics/Physics.h"

class btCollisionObject;
class btCollisionWorld;

// What stands for a collider in Bullet's world.
class BulletCollider {
public:
    BulletCollider(Collider& owner, btCollisionWorld& world);
    ~BulletCollider();

    Collider& Owner() const { return _owner; }
    btCollisionObject& Body() const { return *_body; }

    // Takes the collider's present pose and size. The first call puts it into the world.
    void Follow();
    std::optional<RayHit> Cast(const Ray& ray) const;

private:
    Collider& _owner;
    btCollisionWorld& _world;
    BulletShape _shape;
    std::unique_ptr<btCollisionObject> _body;
    std::optional<unsigned> _revision;  // of the transform; none until it is in the world
};
