/*
 * Moves a circle along a corridor of mesh polygons, around other walkers and walls. The corridor
 * holds the position even without a path; FindPath fills it with the polygons up to the goal. In
 * each frame Steer chooses a velocity, then Move approaches it, shifts the position and measures
 * the path again. Steer reads the places and velocities of the others, so the whole crowd has to
 * steer before anyone moves. A path ends on arrival or for want of progress, in both cases through
 * DropPath.
 */
#include "Navigation/Detour/Walker.h"

#include "Maths/Turning.h"

#include <array>

#include <recastnavigation/DetourCommon.h>

namespace {

constexpr int LongestPath = 256;  // polygons
constexpr int MostCorners = 32, MostNeighbours = 8, MostWalls = 8;
constexpr float DestinationReach = 3;  // how far from the mesh a destination may lie
constexpr float AvoidanceRange = 3.5f;
constexpr float ElbowRoom = 0.1f;  // kept in passing, beyond the two radii
constexpr float BrakingDistance = 0.5f;

// A walker that gains less than this in that time is blocked, and gives up.
constexpr float LeastProgress = 0.25f, PatienceSeconds = 2;

constexpr dtObstacleAvoidanceParams Sampling{.velBias = 0.5f,
                                             .weightDesVel = 2,
                                             .weightCurVel = 0.75f,
                                             .weightSide = 0.75f,
                                             .weightToi = 2.5f,
                                             .horizTime = 2.5f,
                                             .gridSize = 33,
                                             .adaptiveDivs = 7,
                                             .adaptiveRings = 2,
                                             .adaptiveDepth = 4};

Vector3 Limited(const Vector3& vector, float length) { return Length(vector) > length ? Normalized(vector) * length : vector; }

}  // namespace

// Settings stays a reference to the caller's object, which must outlive the walker; changes to it
// count from their next use.
Walker::Walker(std::shared_ptr<NavMesh> mesh, const NavMesh::Point& start, const WalkSettings& settings)
    : Settings(settings), _mesh(std::move(mesh)) {
    if (!_corridor.init(LongestPath) || !_avoidance.init(MostNeighbours, MostWalls)) throw std::bad_alloc();
    _corridor.reset(start.Polygon, &start.Position.x);
}

Vector3 Walker::Position() const {
    const float* position = _corridor.getPos();
    return {position[0], position[1], position[2]};
}

bool Walker::FindPath(const Vector3& destination) {
    // Even a destination that then turns out to be off the mesh ends the old path.
    DropPath();
    const auto goal = _mesh->Nearest(destination, DestinationReach);
    if (!goal) return false;

    // One less than the corridor has room for, since setCorridor only takes paths shorter than
    // that.
    std::array<dtPolyRef, LongestPath - 1> path;
    int count = 0;
    _mesh->Query()->findPath(_corridor.getFirstPoly(), goal->Polygon, _corridor.getPos(), &goal->Position.x, _mesh->Filter(),
                             path.data(), &count, int(path.size()));
    if (count == 0) return false;

    // The last polygon is the goal's own, or the nearest to it that can be reached.
    Vector3 end;
    _mesh->Query()->closestPointOnPoly(path[count - 1], &goal->Position.x, &end.x, nullptr);
    _corridor.setCorridor(&end.x, path.data(), count);
    _hasPath = true;
    // Measures the path at once, so that the remaining distance is right on return and the watch
    // on progress has its first mark. If the walker is already close enough, this drops the path
    // again, and the result is still true.
    FollowPath();
    _distanceAtLastProgress = _remainingDistance;
    _secondsWithoutProgress = 0;
    return true;
}

// Shrinks the corridor to the polygon underfoot and keeps the position. The velocity stays too, so
// that Move can let it run down.
void Walker::DropPath() {
    const Vector3 position = Position();
    _corridor.reset(_corridor.getFirstPoly(), &position.x);
    _hasPath = false;
    _remainingDistance = 0;
}

void Walker::Steer(std::span<Walker* const> crowd) {
    _desiredVelocity = _chosenVelocity = Vector3(0);
    if (!IsWalking()) return;
    // Slows down evenly over the last stretch: with 0.25 left of 0.5, at half speed.
    const float speed = Settings.Speed * std::min(_remainingDistance / BrakingDistance, 1.0f);
    _desiredVelocity = Normalized(Flattened(_nextCorner - Position())) * speed;
    _chosenVelocity = AvoidingVelocity(crowd);
}

void Walker::Move(float seconds) {
    // Only a stopped walker halts at once. Otherwise the velocity changes by no more than the
    // acceleration allows: at 8, a frame of 0.02 seconds changes it by 0.16 at most.
    _velocity = IsStopped ? Vector3(0) : _velocity + Limited(_chosenVelocity - _velocity, Settings.Acceleration * seconds);
    // Also without a path, so that a walker whose path has ended coasts to a halt.
    if (_velocity != Vector3(0)) PushBy(_velocity * seconds);
    if (!IsWalking()) return;
    FollowPath();
    WatchProgress(seconds);
}

void Walker::PushBy(const Vector3& offset) {
    const Vector3 target = Position() + offset;
    _corridor.movePosition(&target.x, _mesh->Query(), _mesh->Filter());
    if (!_hasPath) DropPath();  // or the corridor would grow behind it
}

// Finds the corners that are left, and ends the path on arrival.
void Walker::FollowPath() {
    std::array<Vector3, MostCorners> corners;
    std::array<unsigned char, MostCorners> flags;
    std::array<dtPolyRef, MostCorners> polygons;
    const int count =
        _corridor.findCorners(&corners[0].x, flags.data(), polygons.data(), MostCorners, _mesh->Query(), _mesh->Filter());

    _remainingDistance = 0;
    for (int i = 0; i < count; ++i) _remainingDistance += HorizontalDistance(i == 0 ? Position() : corners[i - 1], corners[i]);
    // Corners that the walker has already reached are left out, so there may be none. The distance
    // is then 0, and returning here keeps corners[0] from being read unset, provided that
    // StoppingDistance isn't negative.
    if (_remainingDistance <= Settings.StoppingDistance) return DropPath();

    _nextCorner = corners[0];
    // The search goes from edge to edge, and so may bend around corners that aren't there. This takes what shortcut is in sight.
    if (count > 1) _corridor.optimizePathVisibility(&corners[1].x, 4 * AvoidanceRange, _mesh->Query(), _mesh->Filter());
}

Vector3 Walker::AvoidingVelocity(std::span<Walker* const> crowd) {
    const Vector3 position = Position();
    _avoidance.reset();
    for (const Walker* other : crowd) {
        const Vector3 place = other->Position();
        if (other == this || Distance(position, place) > AvoidanceRange) continue;
        _avoidance.addCircle(&place.x, other->Settings.Radius + ElbowRoom, &other->_velocity.x, &other->_desiredVelocity.x);
    }
    // With nobody near, the path itself already leads around the walls.
    if (_avoidance.getObstacleCircleCount() == 0) return _desiredVelocity;

    AddWalls();
    Vector3 velocity;
    _avoidance.sampleVelocityAdaptive(&position.x, Settings.Radius, Settings.Speed, &_velocity.x, &_desiredVelocity.x,
                                      &velocity.x, &Sampling);
    return velocity;
}

// So that the walker swerves to the side where there is room.
void Walker::AddWalls() {
    const float* position = _corridor.getPos();
    // Walls are collected within two radii and kept until the walker is more than one radius from
    // where that was done. With a radius of 0.4 they reach 0.8 far and are renewed after 0.4.
    if (dtVdist2D(position, _walls.getCenter()) > Settings.Radius)
        _walls.update(_corridor.getFirstPoly(), position, 2 * Settings.Radius, _mesh->Query(), _mesh->Filter());
    for (int i = 0; i < _walls.getSegmentCount(); ++i) {
        const float* wall = _walls.getSegment(i);
        // A wall is six floats, its start and then its end. The sign of the area tells on which
        // side the walker is; walls seen from behind would only hold it back.
        const bool facesWalker = dtTriArea2D(position, wall, wall + 3) >= 0;
        if (facesWalker) _avoidance.addSegment(wall, wall + 3);
    }
}

// Compares with the last mark instead of the last frame, so small gains add up. A walker slower
// than 0.25 only has to gain its own speed: at 0.1, that is 0.1 within the two seconds. Move
// doesn't come here for a stopped walker, so waiting costs no patience.
void Walker::WatchProgress(float seconds) {
    _secondsWithoutProgress += seconds;
    if (_remainingDistance < _distanceAtLastProgress - std::min(LeastProgress, Settings.Speed)) {
        _distanceAtLastProgress = _remainingDistance;
        _secondsWithoutProgress = 0;
    }
    if (_secondsWithoutProgress > PatienceSeconds) DropPath();
}
