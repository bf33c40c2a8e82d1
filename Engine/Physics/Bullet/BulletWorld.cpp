/*
 * Runs Bullet's dynamics world and its coarse searches. A step hands the bodies' kinds and
 * velocities to their colliders, brings the other colliders up to date, simulates, and reads the
 * velocities back; showing the bodies then moves their objects. Searches also bring the colliders
 * up to date first, and walk the broad phase's trees into one list that they share.
 */
#include "Physics/Bullet/BulletWorld.h"

#include "Physics/Bullet/BulletMaths.h"
#include "Physics/Collider.h"
#include "Physics/RigidBody.h"
#include "Scene/SceneObject.h"

#include <algorithm>

#include <btBulletDynamicsCommon.h>

namespace {

// Farther than any camera sees.
constexpr float LongestRay = 100'000;
constexpr float Gravity = 9.81f;

// Gathers the colliders whose leaves a walk through a tree reaches. The list belongs to the world,
// so its memory serves one search after another, and a new search empties what the last one
// returned.
struct CandidateCollector final : btDbvt::ICollide {
    explicit CandidateCollector(std::vector<BulletCollider*>& found) : Found(found) { Found.clear(); }

    using ICollide::Process;
    void Process(const btDbvtNode* leaf) override {
        // From the leaf to its proxy, from there to the body, and on to the BulletCollider that
        // put itself there as user pointer.
        const auto* body = static_cast<const btCollisionObject*>(static_cast<const btDbvtProxy*>(leaf->data)->m_clientObject);
        Found.push_back(static_cast<BulletCollider*>(body->getUserPointer()));
    }
    // The tree's order depends on addresses in memory. That of the objects makes every run answer alike.
    std::span<BulletCollider* const> Sorted() {
        std::ranges::sort(Found, {}, [](const BulletCollider* collider) { return collider->Owner().Object().Id(); });
        return Found;
    }

    std::vector<BulletCollider*>& Found;
};

// Notes whether two objects meet. A positive distance is a gap, so only points at zero or below
// count.
struct TouchFinder final : btCollisionWorld::ContactResultCallback {
    btScalar addSingleResult(btManifoldPoint& point, const btCollisionObjectWrapper*, int, int, const btCollisionObjectWrapper*,
                             int, int) override {
        Touches |= point.getDistance() <= 0;
        return 0;
    }
    bool Touches = false;
};

// Bullet's own pools would take five megabytes. Beyond these it allocates.
btDefaultCollisionConstructionInfo SmallPools() {
    btDefaultCollisionConstructionInfo pools;
    pools.m_defaultMaxPersistentManifoldPoolSize = pools.m_defaultMaxCollisionAlgorithmPoolSize = 128;
    return pools;
}

}  // namespace

// The order matters: the world keeps pointers to the members above it, so it must be built after
// them and destroyed before them.
struct BulletWorld::Parts {
    btDefaultCollisionConfiguration Configuration{SmallPools()};
    btCollisionDispatcher Dispatcher{&Configuration};
    btDbvtBroadphase Broadphase;
    btSequentialImpulseConstraintSolver Solver;
    btDiscreteDynamicsWorld World{&Dispatcher, &Broadphase, &Solver, &Configuration};
    btAlignedObjectArray<const btDbvtNode*> Stack;  // for walking the broad phase's trees
};

BulletWorld::BulletWorld() : _parts(std::make_unique<Parts>()) {
    _parts->World.setGravity({0, -Gravity, 0});
    // Otherwise each step would compute the bounds of resting objects again. Follow updates the
    // bounds of those that it moves.
    _parts->World.setForceUpdateAllAabbs(false);
}

// The colliders are declared after the parts and so are destroyed first, while the world that they
// leave still exists.
BulletWorld::~BulletWorld() = default;

// Built in place, since Bullet's body points back to its BulletCollider, and the map never moves
// its elements. It enters Bullet's world at its first Follow.
void BulletWorld::Add(Collider& collider) { _colliders.try_emplace(&collider, collider, _parts->World); }

void BulletWorld::Remove(const RigidBody& body) {
    std::erase(_bodies, &body);
    // The collider may stay active without its body, and then becomes a static obstacle.
    if (BulletCollider* collider = ColliderOf(body)) collider->Obey(nullptr);
}

// Null if the object has no active collider: a missing one is looked up as null, which is never a
// key.
BulletCollider* BulletWorld::ColliderOf(const RigidBody& body) {
    const auto found = _colliders.find(body.Object().Find<Collider>());
    return found == _colliders.end() ? nullptr : &found->second;
}

void BulletWorld::Simulate(float seconds) {
    if (_bodies.empty()) return;
    // Bodies first and in their own order, which decides how a pile settles.
    for (const RigidBody* body : _bodies)
        if (BulletCollider* collider = ColliderOf(*body)) collider->Obey(body);
    // Obey has already done this for colliders with a body, and their unchanged revision makes
    // them return at once.
    FollowColliders();
    // With no substeps Bullet takes one step of just this length, rather than dividing the time
    // into steps of its own.
    _parts->World.stepSimulation(seconds, /*maxSubSteps=*/0);
    for (RigidBody* body : _bodies)
        if (const BulletCollider* collider = ColliderOf(*body)) collider->TellVelocities(*body);
}

void BulletWorld::ShowBodies(float secondsAgo) {
    // The body itself is asked, since its collider learns that it became kinematic only at the
    // next step.
    for (const RigidBody* body : _bodies)
        if (BulletCollider* collider = ColliderOf(*body); collider && !body->IsKinematic()) collider->PoseObject(secondsAgo);
}

void BulletWorld::FollowColliders() {
    for (auto& [owner, collider] : _colliders) collider.Follow();
}

std::span<BulletCollider* const> BulletWorld::CandidatesAlong(const Ray& ray, float reach) {
    FollowColliders();
    // An infinite reach has no usable end point, as zero times infinity is not a number.
    reach = std::min(reach, LongestRay);
    const btVector3 from = ToBullet(ray.Origin), to = ToBullet(ray.At(reach)), noThickness(0, 0, 0);
    btVector3 inverse(0, 0, 0);
    unsigned signs[3];
    for (int axis = 0; axis < 3; ++axis) {
        // The test against bounds multiplies by the inverse direction, so an axis without movement
        // gets a huge finite number. Straight down, (0, -1, 0), gives (huge, -1, huge) with the
        // signs 0, 1, 0.
        inverse[axis] = ray.Direction[axis] == 0 ? BT_LARGE_FLOAT : 1 / ray.Direction[axis];
        signs[axis] = inverse[axis] < 0;
    }
    CandidateCollector collector(_candidates);
    // The broad phase keeps moving and resting objects in two separate trees, and a search needs
    // both.
    for (const btDbvt& tree : _parts->Broadphase.m_sets)
        tree.rayTestInternal(tree.m_root, from, to, inverse, signs, reach, noThickness, noThickness, _parts->Stack, collector);
    return collector.Sorted();
}

// Finds overlapping bounds only, so a caller still has to test the shapes.
std::span<BulletCollider* const> BulletWorld::CandidatesIn(const Bounds& box) {
    FollowColliders();
    const auto volume = btDbvtVolume::FromMM(ToBullet(box.Min), ToBullet(box.Max));
    CandidateCollector collector(_candidates);
    for (const btDbvt& tree : _parts->Broadphase.m_sets)
        tree.collideTVNoStackAlloc(tree.m_root, volume, _parts->Stack, collector);
    return collector.Sorted();
}

// The sphere never enters the world. Testing the pair directly passes over the collision groups,
// so triggers are found although they meet nothing in a step.
bool BulletWorld::TouchesSphere(const BulletCollider& collider, const Vector3& centre, float radius) {
    btSphereShape shape(radius);
    btCollisionObject sphere;
    sphere.setCollisionShape(&shape);
    sphere.setWorldTransform(ToBullet(centre, NoRotation));
    TouchFinder finder;
    _parts->World.contactPairTest(&sphere, &collider.Body(), finder);
    return finder.Touches;
}
