#pragma once
#include "Animation/AbstractBoardAnimation.h"
#include "Runtime/Engine.h"
#include "Tweens/Tweens.h"

// Base of motions that are one tween: its end ends the run. Subclasses say in OnEnd how the item looks then.
class AbstractBoardTweenAnimation : public AbstractBoardItemAnimation {
protected:
    virtual void OnEnd() = 0;

    template <class T>
    const Tween& Start(T from, T to, float seconds, std::type_identity_t<std::function<void(const T&)>> write, Easing ease) {
        return Start(GetEngine().Get<Tweens>().Play(*this, from, to, seconds, std::move(write), ease));
    }
    const Tween& Start(const Tween& motion) {
        return _motion = motion.OnComplete([this] { Finish(); });
    }

    void OnCancel() override { _motion.Cancel(); }
    void OnComplete() final {
        _motion.Cancel();
        OnEnd();
    }

private:
    Tween _motion;
};
