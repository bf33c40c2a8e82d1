#pragma once
#include "Maths/Curve.h"

#include <cstdint>
#include <memory>

// The standard easing functions. Files and the host know them by these names and numbers.
enum class Ease : std::int32_t {
    Linear,
    InSine,
    OutSine,
    InOutSine,
    InQuad,
    OutQuad,
    InOutQuad,
    InCubic,
    OutCubic,
    InOutCubic,
    InQuart,
    OutQuart,
    InOutQuart,
    InQuint,
    OutQuint,
    InOutQuint,
    InExpo,
    OutExpo,
    InOutExpo,
    InCirc,
    OutCirc,
    InOutCirc,
    InElastic,
    OutElastic,
    InOutElastic,
    InBack,
    OutBack,
    InOutBack,
    InBounce,
    OutBounce,
    InOutBounce,
    CustomAnimationCurve,
};

// Exactly 0 at the start and 1 at the end; some eases leave that range in between.
float Eased(Ease ease, float part);

// One of the eases above, or a curve over the times 0 to 1.
class Easing {
public:
    Easing(Ease ease = Ease::Linear) : _ease(ease) {}
    Easing(Curve curve) : _ease(Ease::CustomAnimationCurve), _curve(std::make_shared<const Curve>(std::move(curve))) {}

    float At(float part) const { return _curve ? _curve->At(part) : Eased(_ease, part); }

private:
    Ease _ease;
    std::shared_ptr<const Curve> _curve;
};
