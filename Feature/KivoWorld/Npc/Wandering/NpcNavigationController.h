#pragma once
#include "Maths/Vector.h"
#include "Scene/Component.h"

#include <span>

class NavMeshAgent;
class NpcController;
struct NpcWanderConfig;

// One character's stroll: it pauses, looks around or walks to another place near its spot. While there is a reason to be
// posted, it stands still and faces the way its spot does. The navigation manager ticks it.
class NpcNavigationController final : public Component {
public:
    enum class PostReason { Tap = 1, Dialogue = 2, Celebration = 4, Arrival = 8 };
    using Roaming = std::span<const Ref<NpcController>>;

    // Puts the body at its spot. False when that is off the navigation mesh: the character then stays there.
    bool Initialize(const NpcWanderConfig& config, SceneObject& locator, bool holdForArrival);
    void ResetState();

    // True when the character has just asked for a destination, which it then waits for.
    bool Tick(float deltaTime);
    void ServeDestination(Roaming roaming);
    // A character that finds itself outside goes straight home.
    void SetWanderRadius(float radius);
    // Ends the present walk or pause.
    void RepathNow();
    // Leaves the view of a posted character by the shortest way, or gives up a walk that would cross it.
    void MakeWayFor(const NpcNavigationController& posted, Roaming roaming);
    // Ends a walk that turns out to lead into that view, around an obstacle or straight home.
    void StopBeforeViewOf(const NpcNavigationController& posted);

    void Post(PostReason reason);
    void Release(PostReason reason);
    void PostForTap() { Post(PostReason::Tap); }
    void ReleaseForTap() { Release(PostReason::Tap); }
    void PostForDialogue() { Post(PostReason::Dialogue); }
    void ReleaseForDialogue() { Release(PostReason::Dialogue); }
    void SetCelebrating(bool isCelebrating) { isCelebrating ? Post(PostReason::Celebration) : Release(PostReason::Celebration); }
    // Goes on from wherever the arrival has put the body.
    void ReleaseForArrival();
    bool IsPosted() const { return _state == State::Posted; }

    // Where it is going, or else where it stands.
    Vector3 OccupiedPosition() const;
    // Whether a point, or the straight way between two, lies in this character's view while it is posted.
    bool BlocksFocusView(const Vector3& point, float length, float halfWidth) const;
    bool TravelCrossesFocusView(const Vector3& from, const Vector3& to, float length, float halfWidth) const;

protected:
    void OnCreated() override;

private:
    enum class State { Disabled, Idle, Walking, Posted };

    const NpcWanderConfig& Config() const;
    const Transform& Spot() const;
    bool IsPostedFor(PostReason reason) const { return (_postReasons & int(reason)) != 0; }

    bool TickIdle(float deltaTime);
    void TickWalking();
    void BeginDwell();
    void BeginLookAround();
    void BeginWalk(const Vector3& destination);
    void TurnToTarget(float deltaTime);
    void WriteSpeed(float speed);
    void HandToAgent();

    std::optional<Vector3> TryPickDestination(Roaming roaming);
    std::optional<Vector3> TryPickPlaceBeside(const NpcNavigationController& posted, Roaming roaming) const;
    std::optional<Vector3> OnMeshNear(const Vector3& point, float distance) const;
    bool IsCrowded(const Vector3& candidate, Roaming roaming) const;
    bool WouldDisturb(const NpcNavigationController& other, const Vector3& candidate) const;

    Ref<NpcController> _npcController;
    Ref<NavMeshAgent> _agent;
    const NpcWanderConfig* _config = nullptr;  // the world's, which outlives every body
    Ref<SceneObject> _locator;

    State _state = State::Disabled;
    int _postReasons = 0;
    int _avoidancePriority = 0;
    Quaternion _targetRotation = NoRotation;  // for when the agent doesn't turn the body
    Vector3 _destination{0};
    float _wanderRadius = 0, _dwellRemaining = 0, _lastWrittenSpeed = 0;
    bool _isReturningHome = false, _isAwaitingDestination = false;
};
