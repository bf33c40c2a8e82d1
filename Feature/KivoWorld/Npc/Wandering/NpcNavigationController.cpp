/*
 * Moves one character around its spot as a small state machine: disabled, idle, walking or posted.
 * After Initialize, Tick counts down a pause and then either looks around or asks for a
 * destination, which ServeDestination answers later with a walk or a further pause. Posting
 * interrupts this until the last reason for it is released. The view tests near the end are asked
 * of a posted character, and they decide where the others may go and when they must stop or step
 * aside. Config and Spot throw until Initialize has set them.
 */
#include "Npc/Wandering/NpcNavigationController.h"

#include "Common/Errors.h"
#include "Maths/Numbers.h"
#include "Maths/Turning.h"
#include "Navigation/NavMeshAgent.h"
#include "Navigation/NavMeshes.h"
#include "Npc/NpcController.h"
#include "Npc/NpcLocator.h"
#include "Npc/Wandering/NpcWanderConfig.h"
#include "Runtime/Engine.h"
#include "Scene/SceneObject.h"

namespace {

constexpr float DestinationSnapDistance = 1;
constexpr int AvoidancePriorityMin = 45, AvoidancePriorityMax = 55;  // the upper one is never drawn
constexpr int PostedAvoidancePriority = 0;
constexpr int FocusSampleCount = 6;   // stretches into which a way is cut
constexpr float SidestepMargin = 1;   // beyond the edge of a view
constexpr float SecondsAhead = 0.4f;  // at which a walker sees a view coming
constexpr const char* NotInitialized = "NPC navigation hasn't been initialized";

}  // namespace

void NpcNavigationController::OnCreated() {
    _npcController = Object().Find<NpcController>();
    _agent = Object().Find<NavMeshAgent>();
    // Keeps the agent from moving the body before Initialize has put it at its spot.
    if (_agent) _agent->SetEnabled(false);
}

bool NpcNavigationController::Initialize(const NpcWanderConfig& config, SceneObject& locator, bool holdForArrival) {
    // Tested before the reset, so a failure here leaves the earlier state untouched. A failure
    // further down leaves the character Disabled, where ticks and posts do nothing.
    if (!_agent || !OnMeshNear(locator.GetTransform().Position(), NpcLocator::OnNavMeshThreshold)) return false;
    ResetState();
    _config = &config;
    _locator = locator;
    // The body is placed before the agent is enabled, so that the mesh check below is about the
    // spot and not about where the body was before.
    GetTransform().SetPosition(Spot().Position());
    GetTransform().SetRotation(Spot().Rotation());

    // During an arrival something else may move the body, so the agent must not write its position
    // until ReleaseForArrival.
    _agent->UpdatePosition = !holdForArrival;
    _agent->SetEnabled(true);
    if (!_agent->IsOnNavMesh()) {
        _agent->SetEnabled(false);
        return false;
    }

    // Remembered because posting overwrites the agent's priority, and HandToAgent has to put this
    // one back.
    _avoidancePriority = Random::Shared().Between(AvoidancePriorityMin, AvoidancePriorityMax - 1);
    _targetRotation = Spot().Rotation();
    _wanderRadius = config.FreeWanderRadius;
    // Must come before Post, which ignores a Disabled character; HandToAgent leaves it Idle.
    HandToAgent();
    if (holdForArrival) Post(PostReason::Arrival);
    return true;
}

void NpcNavigationController::ResetState() {
    if (_agent) _agent->SetEnabled(false);
    _config = nullptr;
    _locator = {};
    _state = State::Disabled;
    _postReasons = 0;
    _wanderRadius = _dwellRemaining = _lastWrittenSpeed = 0;
    _isReturningHome = _isAwaitingDestination = false;
}

const NpcWanderConfig& NpcNavigationController::Config() const {
    if (!_config) throw InvalidOperation(NotInitialized);
    return *_config;
}

const Transform& NpcNavigationController::Spot() const {
    if (!_locator) throw InvalidOperation(NotInitialized);
    return _locator->GetTransform();
}

bool NpcNavigationController::Tick(float deltaTime) {
    if (_state == State::Idle) return TickIdle(deltaTime);
    if (_state == State::Walking) {
        TickWalking();
    } else if (_state == State::Posted) {
        WriteSpeed(0);
        // An arriving body is left to turn as the arrival wants, just as its position is.
        if (!IsPostedFor(PostReason::Arrival)) TurnToTarget(deltaTime);
    }
    return false;
}

bool NpcNavigationController::TickIdle(float deltaTime) {
    WriteSpeed(0);
    TurnToTarget(deltaTime);
    // The pause stands still while a request is open, so the same request isn't reported again on
    // the next tick.
    if (_isAwaitingDestination) return false;
    _dwellRemaining -= deltaTime;
    if (_dwellRemaining > 0) return false;

    // A look around starts another pause, at whose end this draw is made again, so several may
    // follow one another before a destination is asked for.
    if (Random::Shared().Part() < Config().LookAroundChance)
        BeginLookAround();
    else
        _isAwaitingDestination = true;
    return _isAwaitingDestination;
}

void NpcNavigationController::TickWalking() {
    const WalkSettings& walk = _agent->Settings;
    // The animation gets a share of the walking speed: moving at 0.75 with a walking speed of 1.5
    // gives 0.5. A walking speed of zero would otherwise divide by zero.
    WriteSpeed(walk.Speed > 0 ? Clamp01(Length(_agent->Velocity()) / walk.Speed) : 0);
    // While the path is still being worked out, the remaining distance says nothing about the new
    // walk, which could otherwise end as soon as it began.
    if (!_agent->PathPending() && _agent->RemainingDistance() <= walk.StoppingDistance) BeginDwell();
}

void NpcNavigationController::BeginDwell() {
    _state = State::Idle;
    _dwellRemaining = Config().RandomDwellSeconds();
}

void NpcNavigationController::BeginLookAround() {
    const float yaw = Random::Shared().Between(-Config().LookAroundYawDegrees, Config().LookAroundYawDegrees);
    // Turns from the present rotation, not the spot's, so successive looks add up. Taking rotation
    // from the agent is what lets TurnToTarget act.
    _targetRotation = AngleAxis(yaw, Axis::Up) * GetTransform().Rotation();
    _agent->UpdateRotation = false;
    BeginDwell();
}

void NpcNavigationController::TurnToTarget(float deltaTime) {
    if (_agent->UpdateRotation) return;
    // At 90 degrees a second, a tick of 0.02 seconds turns the body by 1.8 degrees at most.
    const float degrees = Config().PostedTurnDegreesPerSecond * deltaTime;
    GetTransform().SetRotation(RotateTowards(GetTransform().Rotation(), _targetRotation, degrees));
}

void NpcNavigationController::WriteSpeed(float speed) {
    // Compares with the last written value, not the last seen, so slow changes add up until they
    // count. With a deadband of 0.05 after writing 0.50, 0.53 is dropped and 0.56 is written. A
    // stop passes whatever the deadband, or the legs could go on moving slightly.
    const bool isNews = speed == 0 ? _lastWrittenSpeed != 0 : std::abs(speed - _lastWrittenSpeed) >= Config().SpeedDeadband;
    if (!isNews) return;
    _lastWrittenSpeed = speed;
    _npcController->SetAnimationSpeed(speed);
}

// The agent moves and turns the body again, after a pause.
void NpcNavigationController::HandToAgent() {
    _agent->SetStopped(false);
    _agent->UpdateRotation = true;
    _agent->Settings.AvoidancePriority = _avoidancePriority;
    BeginDwell();
}

void NpcNavigationController::ServeDestination(Roaming roaming) {
    _isAwaitingDestination = false;
    // The answer may come some ticks after the request, and by then the character may be posted or
    // already walking aside.
    if (_state != State::Idle) return;
    const auto destination = TryPickDestination(roaming);
    destination ? BeginWalk(*destination) : BeginDwell();
}

void NpcNavigationController::BeginWalk(const Vector3& destination) {
    // A look around may have taken rotation away from the agent.
    _agent->UpdateRotation = true;
    _destination = destination;
    _agent->SetDestination(_destination);
    _state = State::Walking;
}

std::optional<Vector3> NpcNavigationController::TryPickDestination(Roaming roaming) {
    // The flag is cleared whatever comes of it, so going home gets one try, without the crowding
    // test. If no mesh is near the spot, a random place is picked instead.
    if (std::exchange(_isReturningHome, false))
        if (const auto home = OnMeshNear(Spot().Position(), DestinationSnapDistance)) return home;

    for (int attempt = 0; attempt < Config().DestinationAttempts; ++attempt) {
        // Measured from the spot, not from the body, so repeated walks don't drift away. A drawn
        // point of (0.5, -0.2) with a radius of 4 gives 2 along x and -0.8 along z.
        const Vector2 offset = Random::Shared().InDisc() * _wanderRadius;
        const auto candidate = OnMeshNear(Spot().Position() + Vector3(offset.x, 0, offset.y), DestinationSnapDistance);
        if (!candidate || HorizontalDistance(GetTransform().Position(), *candidate) < Config().MinStepDistance) continue;
        if (!IsCrowded(*candidate, roaming)) return candidate;
    }
    return std::nullopt;
}

std::optional<Vector3> NpcNavigationController::OnMeshNear(const Vector3& point, float distance) const {
    return GetEngine().Get<NavMeshes>().SamplePosition(point, distance);
}

bool NpcNavigationController::IsCrowded(const Vector3& candidate, Roaming roaming) const {
    return std::ranges::any_of(roaming, [&](const Ref<NpcController>& character) {
        // Skips references that have gone empty, characters without navigation, and this character
        // itself.
        const auto* other = character ? character->Navigation() : nullptr;
        return other && other != this && WouldDisturb(*other, candidate);
    });
}

bool NpcNavigationController::WouldDisturb(const NpcNavigationController& other, const Vector3& candidate) const {
    // A walker counts at its destination, which keeps two characters from heading for the same
    // place.
    if (HorizontalDistance(other.OccupiedPosition(), candidate) < Config().NpcSpacing) return true;

    // Every way out of the other's view begins inside it, so from there only the end counts.
    const float length = Config().FocusCorridorLength, halfWidth = Config().FocusCorridorHalfWidth;
    const Vector3 position = GetTransform().Position();
    if (other.BlocksFocusView(position, length, halfWidth)) return other.BlocksFocusView(candidate, length, halfWidth);
    return other.TravelCrossesFocusView(position, candidate, length, halfWidth);
}

void NpcNavigationController::SetWanderRadius(float radius) {
    // Quest changes reapply the radius to the whole list; an unchanged one must not break off a
    // walk.
    if (_state == State::Disabled || radius == _wanderRadius) return;
    _wanderRadius = radius;
    // If the radius shrinks from 6 to 3 with the body 4 from its spot, it must go home. A posted
    // character keeps this flag until it can walk again.
    _isReturningHome = HorizontalDistance(GetTransform().Position(), Spot().Position()) > radius;
    // The second test catches a body that is inside the radius but walking to a place outside it.
    if (_isReturningHome || HorizontalDistance(OccupiedPosition(), Spot().Position()) > radius) RepathNow();
}

void NpcNavigationController::RepathNow() {
    if (_state != State::Idle && _state != State::Walking) return;
    _agent->ResetPath();
    _state = State::Idle;
    // With no pause left and no open request, the next idle tick chooses anew at once.
    _dwellRemaining = 0;
    _isAwaitingDestination = false;
    WriteSpeed(0);
}

void NpcNavigationController::MakeWayFor(const NpcNavigationController& posted, Roaming roaming) {
    // Also passes over the posted character itself when the whole list is asked to make way.
    if (_state != State::Idle && _state != State::Walking) return;
    const float length = Config().FocusCorridorLength, halfWidth = Config().FocusCorridorHalfWidth;
    const Vector3 position = GetTransform().Position();
    // Worked out before RepathNow, since that makes the character Idle and so changes its occupied
    // position.
    const bool isInTheWay = posted.BlocksFocusView(position, length, halfWidth) ||
                            HorizontalDistance(position, posted.OccupiedPosition()) < Config().NpcSpacing;
    if (isInTheWay || posted.TravelCrossesFocusView(position, OccupiedPosition(), length, halfWidth)) RepathNow();

    // Left to chance, it might look around first, and hide the speaker for a whole pause.
    if (const auto place = isInTheWay ? TryPickPlaceBeside(posted, roaming) : std::nullopt) BeginWalk(*place);
}

void NpcNavigationController::StopBeforeViewOf(const NpcNavigationController& posted) {
    if (_state != State::Walking) return;
    const auto isInView = [&](const Vector3& point) {
        return posted.BlocksFocusView(point, Config().FocusCorridorLength, Config().FocusCorridorHalfWidth);
    };
    const Vector3 position = GetTransform().Position();
    // Looks a little ahead along the present velocity: at 1.5 a second, 0.6 ahead. A walker
    // already in view goes on, because stopping it would leave it there.
    if (isInView(position) || !isInView(position + _agent->Velocity() * SecondsAhead)) return;
    _agent->ResetPath();
    BeginDwell();
}

std::optional<Vector3> NpcNavigationController::TryPickPlaceBeside(const NpcNavigationController& posted, Roaming roaming) const {
    const Vector3 position = GetTransform().Position(), right = posted.Spot().Right();
    // How far to the right of the posted character this one stands, negative on the left. With a
    // half width of 1, an offset of 0.5 and the margin of 1, the near side is 2, a step of 1.5 to
    // the right; the far side is -2, a step of 2.5 to the left.
    const float offset = Dot(position - posted.OccupiedPosition(), right);
    const float nearSide = std::copysign(Config().FocusCorridorHalfWidth + SidestepMargin, offset);
    const auto placeAt = [&](float side) { return OnMeshNear(position + right * (side - offset), DestinationSnapDistance); };
    for (const float side : {nearSide, -nearSide})
        if (const auto place = placeAt(side); place && !IsCrowded(*place, roaming)) return place;
    return placeAt(nearSide);  // better close to a neighbour than in the picture
}

void NpcNavigationController::Post(PostReason reason) {
    if (_state == State::Disabled) return;
    // Reasons are bits, so they overlap freely: Tap and Dialogue make 3, and releasing Tap leaves
    // 2, which keeps the character posted.
    _postReasons |= int(reason);
    // A further reason is recorded above, but the agent is stopped just once, on entering the
    // state.
    if (std::exchange(_state, State::Posted) == State::Posted) return;

    _isAwaitingDestination = false;
    _targetRotation = Spot().Rotation();
    _agent->SetStopped(true);
    _agent->UpdateRotation = false;
    _agent->Settings.AvoidancePriority = PostedAvoidancePriority;
    _agent->ResetPath();
}

void NpcNavigationController::Release(PostReason reason) {
    // Keeps a late release from waking a Disabled character or restarting the pause of an idle
    // one.
    if (!IsPosted()) return;
    _postReasons &= ~int(reason);
    if (_postReasons == 0) HandToAgent();
}

void NpcNavigationController::ReleaseForArrival() {
    if (!IsPostedFor(PostReason::Arrival)) return;
    // The agent's own position stayed behind while the arrival moved the body. Without the warp
    // first, turning updates back on could pull the body back to it.
    _agent->Warp(GetTransform().Position());
    _agent->UpdatePosition = true;
    Release(PostReason::Arrival);
}

Vector3 NpcNavigationController::OccupiedPosition() const {
    return _state == State::Walking ? _destination : GetTransform().Position();
}

bool NpcNavigationController::BlocksFocusView(const Vector3& point, float length, float halfWidth) const {
    if (!IsPosted()) return false;
    // Heights are ignored. A spot that faces straight up or down has no direction left on the
    // ground, and so no view.
    const Vector3 forward = Normalized(Flattened(Spot().Forward()));
    if (forward == Vector3(0)) return false;
    const Vector3 offset = Flattened(point - GetTransform().Position());
    const float ahead = Dot(offset, forward);
    // The view is a rectangle along the spot's forward direction, starting somewhat behind the
    // body. With a length of 4, a half width of 1 and a backdrop of 2, a point 3 ahead and 0.5
    // aside is inside, as is one 1 behind; 3 ahead and 1.5 aside is outside.
    return ahead >= -Config().FocusBackdropLength && ahead <= length && Distance(offset, forward * ahead) <= halfWidth;
}

bool NpcNavigationController::TravelCrossesFocusView(const Vector3& from, const Vector3& to, float length,
                                                     float halfWidth) const {
    // Both ends are included, so six stretches give seven points; a way 6 long is tested at steps
    // of 1.
    for (int i = 0; i <= FocusSampleCount; ++i)
        if (BlocksFocusView(Mix(from, to, float(i) / FocusSampleCount), length, halfWidth)) return true;
    return false;
}
