#include "Navigation/Detour/Crowd.h"

#include "Maths/Turning.h"
#include "Navigation/Detour/Walker.h"

namespace {

constexpr int PartingRounds = 4;  // parting one pair may press one of them against a wall or a third
constexpr float ToleratedOverlap = 0.001f;

// The part of an overlap that the first of the two has to undo.
float ShareOfWay(const Walker& one, const Walker& other) {
    if (one.IsWalking() != other.IsWalking()) return one.IsWalking() ? 1 : 0;
    const int own = one.Settings.AvoidancePriority, others = other.Settings.AvoidancePriority;
    if (own == others) return 0.5f;
    // Among walkers even the more important one gives a little, since the other may have a wall at its back.
    const float share = one.IsWalking() ? 0.7f : 1;
    return own > others ? share : 1 - share;
}

bool Part(Walker& one, Walker& other) {
    const Vector3 apart = one.Position() - other.Position();
    const float overlap = one.Settings.Radius + other.Settings.Radius - Length(apart);
    if (overlap <= ToleratedOverlap) return false;

    Vector3 direction = Normalized(Flattened(apart));
    if (direction == Vector3(0)) direction = Axis::Right;
    const float share = ShareOfWay(one, other);
    if (share > 0) one.PushBy(direction * overlap * share);
    if (share < 1) other.PushBy(-direction * overlap * (1 - share));
    return true;
}

bool PartAll(std::span<Walker* const> crowd) {
    bool partedAny = false;
    for (std::size_t i = 0; i < crowd.size(); ++i)
        for (Walker* other : crowd.subspan(i + 1)) partedAny |= Part(*crowd[i], *other);
    return partedAny;
}

}  // namespace

void MoveCrowd(std::span<Walker* const> crowd, float seconds) {
    for (Walker* walker : crowd) walker->Steer(crowd);
    for (Walker* walker : crowd) walker->Move(seconds);
    for (int round = 0; round < PartingRounds; ++round)
        if (!PartAll(crowd)) break;
}
