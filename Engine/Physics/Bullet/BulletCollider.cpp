#include "Physics/Bullet/BulletCollider.h"

#include "Physics/Bullet/BulletMaths.h"
#include "Physics/Collider.h"
#include "Scene/Transform.h"

#include <algorithm>

#include <btBulletCollisionCommon.h>

BulletCollider::BulletCollider(Collider& owner, btCollisionWorld& world)
    : _owner(owner), _world(world), _body(std::make_unique<btCollisionObject>()) {
    _body->setUserPointer(this);
}

BulletCollider::~BulletCollider() {
    if (_revision) _world.removeCollisionObject(_body.get());
}

void BulletCollider::Follow() {
    const Transform& transform = _owner.GetTransform();
    const auto before = std::exchange(_revision, transform.Revision());
    if (before == _revision) return;

    if (_shape.Set(_owner.GetSolid())) _body->setCollisionShape(_shape.Get());
    _body->setWorldTransform(ToBullet(_owner.WorldCentre(), transform.Rotation()));
    if (before)
        _world.updateSingleAabb(_body.get());
    else
        _world.addCollisionObject(_body.get(), btBroadphaseProxy::StaticFilter, ~btBroadphaseProxy::StaticFilter);
}

std::optional<RayHit> BulletCollider::Cast(const Ray& ray) const {
    // Bullet finds a hit as a fraction of a segment, so it gets a short one, just through the collider's bounds.
    constexpr float clearance = 0.1f;
    const Bounds bounds = _owner.WorldBounds();
    const auto entry = ray.DistanceTo(bounds);
    if (!entry) return {};
    const float start = std::max(*entry - clearance, 0.0f), length = Length(bounds.Size()) + 2 * clearance;

    const btTransform from = ToBullet(ray.At(start), NoRotation), to = ToBullet(ray.At(start + length), NoRotation);
    btCollisionWorld::ClosestRayResultCallback result(from.getOrigin(), to.getOrigin());
    btCollisionWorld::rayTestSingle(from, to, _body.get(), _shape.Get(), _body->getWorldTransform(), result);
    if (!result.hasHit()) return {};

    const float distance = start + result.m_closestHitFraction * length;
    return RayHit{&_owner, distance, ray.At(distance), Normalized(FromBullet(result.m_hitNormalWorld))};
}
