#pragma once
#include "Display/Renderer.h"
#include "Display/Sprite.h"
#include "Maths/Curve.h"
#include "Messaging/Event.h"

// Emits sprites that fly up from the object, fall, turn and fade. Plays each time that it is enabled.
class ParticleSystem final : public Renderer, public IUpdate {
public:
    void Play();
    bool IsPlaying() const { return _isPlaying; }
    Event<> Stopped;  // the last particle has gone

    void Update() override;
    Bounds LocalBounds() const override;
    void Show(DrawList& list, const View& view) override;

protected:
    void OnEnabled() override;

private:
    struct Particle {
        Vector3 Place, Speed;
        float Age, Life, Size, Angle, Spin;
        Color Tint;
    };

    void Emit();
    void Move(float seconds);
    Color ColorAt(float part) const;

    Asset<::Sprite> _sprite;
    int _burst = 20;       // at once
    float _perSecond = 0;  // and then for the whole duration
    float _duration = 0;
    bool _loop = false;
    Vector2 _lifetime{0.6f, 1};  // ranges, as minimum and maximum
    Vector2 _speed{2, 4};
    Vector2 _size{0.15f, 0.3f};
    float _spread = 40;      // degrees away from the object's upward direction
    float _leastSpread = 0;  // with a spread near it, they fly out in a ring
    float _radius = 0;       // they begin this far out, in the direction of their flight, as the object is scaled
    float _gravity = 6;
    float _drag = 0;                                              // slows them, by about this part of their speed in a second
    float _spin = 180;                                            // degrees a second, either way
    std::vector<Color> _colors{Color::White, Color{1, 1, 1, 0}};  // over its life
    std::vector<Color> _tints;                                    // each particle has one of them
    Curve _growth = Curve::Linear(0, 1, 1, 1);                    // a factor of the size, over the times 0 to 1 of its life

    std::vector<Particle> _particles;
    Mesh _mesh;
    float _time = 0, _owed = 0;
    bool _isPlaying = false;

public:
    using Serialised =
        Extends<ParticleSystem, Renderer, &ParticleSystem::_sprite, &ParticleSystem::_burst, &ParticleSystem::_perSecond,
                &ParticleSystem::_duration, &ParticleSystem::_loop, &ParticleSystem::_lifetime, &ParticleSystem::_speed,
                &ParticleSystem::_size, &ParticleSystem::_spread, &ParticleSystem::_gravity, &ParticleSystem::_spin,
                &ParticleSystem::_colors, &ParticleSystem::_leastSpread, &ParticleSystem::_radius, &ParticleSystem::_drag,
                &ParticleSystem::_tints, &ParticleSystem::_growth>;
};
