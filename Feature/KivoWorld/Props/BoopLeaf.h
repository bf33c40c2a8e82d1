#pragma once
#include "Pooling/IPoolable.h"
#include "Scene/Component.h"
#include "Scene/Transform.h"
#include "Tweens/Tween.h"

// On the template of a falling leaf. It holds the leaf's motion, so that a leaf that is taken back early stops flying.
class BoopLeaf final : public Component, public IPoolable {
public:
    const Vector3& BaseScale() const { return _baseScale; }  // the template's

    void Track(Tween motion) { _motion = std::move(motion); }
    void Stop() { _motion.Cancel(); }

    void OnGetFromPool() override {}
    void OnReturnToPool() override { Stop(); }

protected:
    void OnCreated() override { _baseScale = GetTransform().LocalScale(); }
    void OnDestroyed() override { Stop(); }

private:
    Vector3 _baseScale{1};
    Tween _motion;
};
