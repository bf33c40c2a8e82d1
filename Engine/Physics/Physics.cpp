/*
 * Answers ray and sphere queries in two stages, and ties the simulation to the loop. BulletWorld
 * names candidates by their bounds, then the filter and a test against the shape itself decide.
 * Results go straight into the caller's buffer.
 */
#include "Physics/Physics.h"

#include "Loop/Loop.h"
#include "Physics/Bullet/BulletWorld.h"
#include "Physics/Collider.h"

#include <algorithm>

namespace {

bool Passes(const Collider& collider, ColliderFilter filter) {
    // A layer outside 0 to 31 has an empty mask, so its collider passes no filter, not even one
    // for all layers.
    return (filter.Mask & Layers::Only(collider.Layer())) && (filter.WithTriggers || !collider.IsTrigger());
}

}  // namespace

SceneObject& RayHit::Object() const { return Target->Object(); }

Physics::Physics(Loop& loop) : _world(std::make_unique<BulletWorld>()) {
    constexpr auto step = float(Clocks::FixedStep);
    loop.On(Phase::Fixed, *this, [this] { _world->Simulate(step); });
    // Frames fall between the steps, so bodies are shown as they were a part of one step ago.
    loop.On(Phase::Navigation, *this, [this, &clocks = loop.Time()] { _world->ShowBodies((1 - clocks.FixedFraction()) * step); });
}

Physics::~Physics() = default;

void Physics::Add(Collider& collider) { _world->Add(collider); }
void Physics::Remove(const Collider& collider) { _world->Remove(collider); }
void Physics::Add(RigidBody& body) { _world->Add(body); }
void Physics::Remove(const RigidBody& body) { _world->Remove(body); }

std::span<RayHit> Physics::Raycast(const Ray& ray, std::span<RayHit> buffer, float reach, ColliderFilter filter) {
    // With a direction of length one, distances along the ray are in world units and can be
    // compared with the reach.
    const Ray unit{ray.Origin, Normalized(ray.Direction)};
    if (unit.Direction == Vector3(0)) return {};

    auto hits = buffer.first(0);
    for (const BulletCollider* candidate : _world->CandidatesAlong(unit, reach)) {
        if (!Passes(candidate->Owner(), filter)) continue;
        const auto hit = candidate->Cast(unit);
        // Cast looks at a segment right through the collider's bounds, whatever the reach, so a
        // hit can lie too far away.
        if (!hit || hit->Distance > reach) continue;

        // Behind hits at the same distance, so that equal ones stay in the order of the
        // candidates.
        const auto rank = std::ranges::upper_bound(hits, hit->Distance, {}, &RayHit::Distance) - hits.begin();
        // The buffer is full of nearer hits, or has no room at all.
        if (rank == std::ssize(buffer)) continue;
        // A full buffer loses its farthest hit. With room for two, holding 3 and 7, a hit at 5
        // gets rank 1 and leaves 3 and 5.
        hits = buffer.first(std::min(hits.size() + 1, buffer.size()));
        std::shift_right(hits.begin() + rank, hits.end(), 1);
        hits[rank] = *hit;
    }
    return hits;
}

std::optional<RayHit> Physics::Raycast(const Ray& ray, float reach, ColliderFilter filter) {
    RayHit nearest;
    // A buffer of one ends up with the nearest hit, since each nearer one replaces it.
    if (Raycast(ray, {&nearest, 1}, reach, filter).empty()) return {};
    return nearest;
}

std::span<Collider*> Physics::OverlapSphere(const Vector3& centre, float radius, std::span<Collider*> buffer,
                                            ColliderFilter filter) {
    std::size_t count = 0;
    for (BulletCollider* candidate : _world->CandidatesIn(Bounds::Around(centre, Vector3(radius)))) {
        // Candidates come sorted by their objects, so a small buffer doesn't get a random choice.
        if (count == buffer.size()) break;
        if (Passes(candidate->Owner(), filter) && _world->TouchesSphere(*candidate, centre, radius))
            buffer[count++] = &candidate->Owner();
    }
    return buffer.first(count);
}
