#pragma once
#include "Physics/Bullet/BulletCollider.h"

#include <unordered_map>
#include <vector>

// Bullet's collision world, with a stand-in for each active collider.
class BulletWorld {
public:
    BulletWorld();
    ~BulletWorld();

    void Add(Collider& collider);
    void Remove(const Collider& collider) { _colliders.erase(&collider); }

    // The broad phase: colliders whose bounds may be met. The list is valid until the next call.
    std::span<BulletCollider* const> CandidatesAlong(const Ray& ray, float reach);
    std::span<BulletCollider* const> CandidatesIn(const Bounds& box);

    bool TouchesSphere(const BulletCollider& collider, const Vector3& centre, float radius);

private:
    struct Parts;
    void FollowColliders();

    std::unique_ptr<Parts> _parts;
    std::unordered_map<const Collider*, BulletCollider> _colliders;
    std::vector<BulletCollider*> _candidates;
};
