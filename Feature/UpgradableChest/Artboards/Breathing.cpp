#include "Artboards/Breathing.h"

#include "Runtime/Engine.h"
#include "Tweens/Tweens.h"

void Breathing::OnEnabled() {
    const auto breathe = [this](float part) { GetTransform().SetLocalScale({1 - part * _depth / 2, 1 + part * _depth, 1}); };
    _breath = GetEngine().Get<Tweens>().Play(*this, 0.0f, 1.0f, _seconds, breathe, Ease::InOutSine).SetLoops(-1, LoopKind::Yoyo);
}
