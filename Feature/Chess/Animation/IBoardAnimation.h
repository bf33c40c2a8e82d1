#pragma once
#include "Animation/BoardAnimationHandle.h"

// A motion of one item, as those see it who play it.
struct IBoardAnimation {
    virtual ~IBoardAnimation() = default;
    virtual bool IsRunning() const = 0;
    virtual BoardAnimationHandle Play(const BoardAnimationContext& context) = 0;
    virtual void Cancel() = 0;
    virtual void Complete() = 0;
};
