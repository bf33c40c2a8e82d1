/*
 * Simulates the particles in world space and turns them into quads for the view that asks. Play
 * clears the old ones and emits the burst; each Update then moves the living before it emits new
 * ones, so that these begin at age 0. Show rebuilds one shared mesh from the current state, and
 * its item points to that mesh, which the next Show fills anew.
 */
#include "Display/ParticleSystem.h"

#include "Maths/IListExtensions.h"
#include "Maths/Numbers.h"
#include "Runtime/Engine.h"

#include <glm/common.hpp>
#include <glm/trigonometric.hpp>

void ParticleSystem::OnEnabled() {
    Renderer::OnEnabled();
    Play();
}

void ParticleSystem::Play() {
    _particles.clear();
    _time = _owed = 0;
    _isPlaying = true;
    for (int i = 0; i < _burst; ++i) Emit();
}

void ParticleSystem::Update() {
    if (!_isPlaying) return;
    const float seconds = GetEngine().Get<Clocks>().Delta();
    Move(seconds);
    _time += seconds;
    // With a duration of 0 and no loop this is false from the first Update on, so only the burst
    // is seen.
    const bool emits = _loop || _time < _duration;
    // The fraction left over is kept for later frames: at 30 a second, a frame of 0.05 seconds
    // owes 1.5, emits one and carries 0.5.
    if (emits)
        for (_owed += seconds * _perSecond; _owed >= 1; --_owed) Emit();
    if (emits || !_particles.empty()) return;
    // Cleared before the event is raised, so that a listener may call Play and the new run goes
    // on.
    _isPlaying = false;
    Stopped.Raise();
}

void ParticleSystem::Emit() {
    auto& random = Random::Shared();
    const auto between = [&](const Vector2& range) { return random.Between(range.x, range.y); };
    const auto& transform = GetTransform();
    const auto heading = AngleAxis(random.Between(0.0f, 360.0f), Axis::Up);
    // The root moves the angles outwards, where the ring of directions is wider: between 0 and 40
    // degrees, a part of 0.25 gives 20 degrees rather than 10.
    const auto lean = heading * AngleAxis(Mix(_leastSpread, _spread, std::sqrt(random.Part())), Axis::Right);
    const Vector3 place = transform.PointToWorld(heading * Axis::Forward * _radius);
    const Vector3 speed = transform.Rotation() * (lean * Axis::Up) * between(_speed);
    const float angle = _spin == 0 ? 0 : random.Between(0.0f, 360.0f);
    _particles.push_back({place, speed, 0, between(_lifetime), between(_size), angle, random.Between(-_spin, _spin),
                          _tints.empty() ? Color::White : IListExtensions::Random(_tints)});
}

void ParticleSystem::Move(float seconds) {
    for (auto& particle : _particles) {
        particle.Age += seconds;
        particle.Speed.y -= _gravity * seconds;
        // Dividing can't turn the speed around, however long the frame: a drag of 5 over 0.5
        // seconds divides by 3.5, where a factor of 1 - 2.5 would send it backwards.
        particle.Speed /= 1 + _drag * seconds;
        particle.Place += particle.Speed * seconds;
        particle.Angle += particle.Spin * seconds;
    }
    std::erase_if(_particles, [](const Particle& particle) { return particle.Age >= particle.Life; });
}

Color ParticleSystem::ColorAt(float part) const {
    if (_colors.empty()) return Color::White;
    // Three colours make two steps, so a part of 0.75 gives place 1.5, halfway from the second to
    // the third. At the end, or with a single colour, both indices stop at the last.
    const float place = part * float(_colors.size() - 1);
    const auto first = std::min(std::size_t(place), _colors.size() - 1);
    return Mix(_colors[first], _colors[std::min(first + 1, _colors.size() - 1)], place - float(first));
}

Bounds ParticleSystem::LocalBounds() const {
    if (_particles.empty()) return {};
    const auto fromWorld = GetTransform().FromWorld();
    Bounds bounds{Vector3(fromWorld * Vector4(_particles[0].Place, 1)), Vector3(fromWorld * Vector4(_particles[0].Place, 1))};
    for (const auto& particle : _particles) {
        const Vector3 place = fromWorld * Vector4(particle.Place, 1);
        bounds.Min = glm::min(bounds.Min, place);
        bounds.Max = glm::max(bounds.Max, place);
    }
    return bounds;
}

// They all face whoever looks, and don't follow the object.
void ParticleSystem::Show(DrawList& list, const View& view) {
    if (_particles.empty()) return;
    _mesh.Clear();
    for (const auto& particle : _particles) {
        const float part = particle.Age / particle.Life;
        const float angle = glm::radians(particle.Angle), half = particle.Size * _growth.At(part) / 2;
        // The quad turns within the plane of the view: at 90 degrees its right is the view's up,
        // and its up the view's left.
        const auto right = (view.Right() * std::cos(angle) + view.Up() * std::sin(angle)) * half;
        const auto up = (view.Up() * std::cos(angle) - view.Right() * std::sin(angle)) * half;
        const auto first = std::uint32_t(_mesh.Positions.size());
        const auto& at = particle.Place;
        _mesh.Positions.insert(_mesh.Positions.end(), {at - right - up, at - right + up, at + right + up, at + right - up});
        _mesh.Colors.insert(_mesh.Colors.end(), 4, ToColor32(ColorAt(part) * particle.Tint));
        const auto uv = _sprite ? _sprite->OuterUv() : Rect{0, 0, 1, 1};
        const auto low = uv.Min(), high = uv.Max();
        _mesh.Uvs[0].insert(_mesh.Uvs[0].end(), {{low, 0, 0}, {low.x, high.y, 0, 0}, {high, 0, 0}, {high.x, low.y, 0, 0}});
        _mesh.AddTriangle(first, first + 1, first + 2);
        _mesh.AddTriangle(first + 2, first + 3, first);
    }
    auto item = ItemOf(0);
    item.Mesh = &_mesh;
    // The positions are in world space already, so the object's place from ItemOf would move them
    // twice.
    item.Place = Matrix4(1);
    if (_sprite) item.Texture = _sprite->Texture().get();
    if (!item.Material) item.Material = &GetEngine().Get<Display>().FlatMaterial();
    list.Add(item);
}
