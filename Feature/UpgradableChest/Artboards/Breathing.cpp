#include "Artboards/Breathing.h"

#include "Runtime/Engine.h"
#include "Tweens/Tweens.h"

// Each step moves an edge by less than a pixel, and the frames between two steps needn't be drawn.
static constexpr float Steps = 10;

void Breathing::OnEnabled() {
    const auto breathe = [this](float part) {
        const float swelling = Eased(Ease::InOutSine, std::round(part * Steps) / Steps) * _depth;
        const Vector3 scale(1 - swelling / 2, 1 + swelling, 1);
        if (scale != GetTransform().LocalScale()) GetTransform().SetLocalScale(scale);
    };
    _breath = GetEngine().Get<Tweens>().Play(*this, 0.0f, 1.0f, _seconds, breathe, Ease::Linear).SetLoops(-1, LoopKind::Yoyo);
}
