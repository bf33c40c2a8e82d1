#include "Physics/Bullet/BulletCollider.h"

#include "Physics/Bullet/BulletMaths.h"
#include "Physics/Collider.h"
#include "Physics/RigidBody.h"
#include "Scene/Transform.h"

#include <algorithm>

#include <btBulletDynamicsCommon.h>

BulletCollider::BulletCollider(Collider& owner, btDiscreteDynamicsWorld& world)
    : _owner(owner), _world(world), _body(std::make_unique<btRigidBody>(0, nullptr, nullptr)) {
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
    _body->setCenterOfMassTransform(ToBullet(_owner.WorldCentre(), transform.Rotation()));
    // Or a kinematic body's jump would count as speed, and shoot others away.
    _body->setInterpolationWorldTransform(_body->getWorldTransform());
    if (!before) return Enter();
    _world.updateSingleAabb(_body.get());
}

// Static colliders are never tested against each other, and triggers against nothing.
void BulletCollider::Enter() {
    const bool isDynamic = _motion == Motion::Dynamic;
    const int group = isDynamic ? btBroadphaseProxy::DefaultFilter : btBroadphaseProxy::StaticFilter;
    const int meets = isDynamic ? btBroadphaseProxy::AllFilter : btBroadphaseProxy::DefaultFilter;
    _world.addRigidBody(_body.get(), group, _owner.IsTrigger() ? 0 : meets);
}

void BulletCollider::Obey(const RigidBody* body) {
    if (!body && _motion == Motion::Static) return;
    Follow();
    const Motion motion = !body ? Motion::Static : body->IsKinematic() ? Motion::Kinematic : Motion::Dynamic;
    if (std::exchange(_motion, motion) != motion) {
        // Bullet sorts a body by its kind when it is added.
        _world.removeRigidBody(_body.get());
        const float mass = motion == Motion::Dynamic ? body->Mass() : 0;
        btVector3 inertia(0, 0, 0);
        if (mass > 0 && !body->IsRotationFrozen()) _shape.Get()->calculateLocalInertia(mass, inertia);
        _body->setCollisionFlags(motion == Motion::Kinematic ? btCollisionObject::CF_KINEMATIC_OBJECT : 0);
        _body->setMassProps(mass, inertia);
        _body->updateInertiaTensor();
        // There are few bodies, and a sleeper would stay in the air when the one below it is taken away.
        _body->forceActivationState(body ? DISABLE_DEACTIVATION : ISLAND_SLEEPING);
        Enter();
    }
    _body->setLinearVelocity(ToBullet(body ? body->LinearVelocity : Vector3(0)));
    _body->setAngularVelocity(ToBullet(body ? body->AngularVelocity : Vector3(0)));
}

void BulletCollider::TellVelocities(RigidBody& body) const {
    body.LinearVelocity = FromBullet(_body->getLinearVelocity());
    body.AngularVelocity = FromBullet(_body->getAngularVelocity());
}

void BulletCollider::PoseObject(float secondsAgo) {
    Transform& transform = _owner.GetTransform();
    if (_motion != Motion::Dynamic || _revision != transform.Revision()) return;  // a move by hand wins
    btTransform pose;
    btTransformUtil::integrateTransform(_body->getWorldTransform(), _body->getLinearVelocity(), _body->getAngularVelocity(),
                                        -secondsAgo, pose);
    transform.SetRotation(FromBullet(pose.getRotation()));
    transform.SetPosition(FromBullet(pose.getOrigin()) + transform.Position() - _owner.WorldCentre());
    _revision = transform.Revision();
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
