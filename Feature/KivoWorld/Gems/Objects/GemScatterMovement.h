#pragma once
#include "Pooling/IPoolable.h"
#include "Records/Members.h"
#include "Scene/SceneObject.h"

class Collider;

// A gem's flight out of its box. It can't be tapped until it has landed.
class GemScatterMovement final : public Component, public IUpdate, public IPoolable {
public:
    // The arc has its base height for a flight as long as maxRadius, and is lower for a shorter one.
    void StartScatter(const Vector3& start, const Vector3& end, float duration, float delay, float baseArcHeight,
                      float maxRadius);
    bool IsScattering() const { return _isScattering; }

    void Update() override;
    // It may have gone back in flight, with its collider off.
    void OnGetFromPool() override { SetScattering(false); }
    void OnReturnToPool() override { _isScattering = false; }

private:
    void SetScattering(bool isScattering);

    Ref<Collider> _collider;

    Vector3 _start{0}, _end{0}, _peak{0};  // of a quadratic Bézier curve
    double _startTime = 0;
    float _duration = 0;
    bool _isScattering = false;

public:
    using Serialised = Members<GemScatterMovement, &GemScatterMovement::_collider>;
};
