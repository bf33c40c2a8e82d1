#pragma once
#include "Physics/Bullet/BulletCollider.h"

#include <unordered_map>
#include <vector>

// Bullet's world, with a stand-in for each active collider.
class BulletWorld {
public:
    BulletWorld();
    ~BulletWorld();

    void Add(Collider& collider);
    void Remove(const Collider& collider) { _colliders.erase(&collider); }

    void Add(RigidBody& body) { _bodies.push_back(&body); }
    void Remove(const RigidBody& body);

    // Neither does anything without rigid bodies.
    void Simulate(float seconds);
    void ShowBodies(float secondsAgo);

    // The broad phase: colliders whose bounds may be met. The list is valid until the next call.
    std::span<BulletCollider* const> CandidatesAlong(const Ray& ray, float reach);
    std::span<BulletCollider* const> CandidatesIn(const Bounds& box);

    bool TouchesSphere(const BulletCollider& collider, const Vector3& centre, float radius);

private:
    struct Parts;
    void FollowColliders();
    BulletCollider* ColliderOf(const RigidBody& body);

    std::unique_ptr<Parts> _parts;
    std::unordered_map<const Collider*, BulletCollider> _colliders;
    std::vector<RigidBody*> _bodies;
    std::vector<BulletCollider*> _candidates;
};
