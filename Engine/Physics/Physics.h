#pragma once
#include "Maths/Ray.h"
#include "Physics/Layers.h"
#include "Tasks/Living.h"

#include <limits>
#include <memory>
#include <optional>
#include <span>

class BulletWorld;
class Collider;
class Loop;
class RigidBody;
class SceneObject;

// Valid until the end of the frame.
struct RayHit {
    Collider* Target = nullptr;
    float Distance = 0;
    Vector3 Point{0}, Normal{0};

    SceneObject& Object() const;  // the collider's own, never a parent
};

// Which colliders a query looks at.
struct ColliderFilter {
    LayerMask Mask = Layers::Raycast;
    bool WithTriggers = true;
};

// Answers questions about the active colliders of all scenes, as they stand at the moment of the call.
// It catches up with what has moved when it is asked, so frames without a query cost nothing.
// While there are rigid bodies it also moves them, in fixed steps.
class Physics final : public Living {
public:
    static constexpr float Unlimited = std::numeric_limits<float>::infinity();

    explicit Physics(Loop& loop);
    ~Physics();

    // Fills the buffer with the nearest hits, one for each collider, nearest first, and returns the part that was filled.
    // A ray doesn't hit a box, sphere or capsule that it starts in.
    std::span<RayHit> Raycast(const Ray& ray, std::span<RayHit> buffer, float reach = Unlimited, ColliderFilter filter = {});
    // The nearest hit.
    std::optional<RayHit> Raycast(const Ray& ray, float reach = Unlimited, ColliderFilter filter = {});
    // The colliders that touch the sphere, in no order, as many as the buffer holds.
    std::span<Collider*> OverlapSphere(const Vector3& centre, float radius, std::span<Collider*> buffer,
                                       ColliderFilter filter = {});

private:
    friend class Collider;
    friend class RigidBody;
    void Add(Collider& collider);
    void Remove(const Collider& collider);
    void Add(RigidBody& body);
    void Remove(const RigidBody& body);

    std::unique_ptr<BulletWorld> _world;
};
