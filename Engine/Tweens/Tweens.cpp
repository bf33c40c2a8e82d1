#include "Tweens/Tweens.h"

#include <algorithm>

namespace {

constexpr int AfterLateUpdates = 100;
// No frame takes longer unless the device sleeps, and a short loop needn't be caught up with for a whole night.
constexpr float LongestStep = 10;

}  // namespace

Tweens::Tweens(Loop& loop) : _loop(loop) {
    const auto step = [this](TweenPass pass) {
        Step(pass, _loop.Time().Delta(), std::min(_loop.Time().UnscaledDelta(), LongestStep));
    };
    loop.On(Phase::Fixed, *this, [this] { Step(TweenPass::Fixed, Clocks::FixedStep, Clocks::FixedStep); });
    loop.On(Phase::Tweens, *this, [step] { step(TweenPass::Normal); });
    loop.On(Phase::LateUpdate, *this, [step] { step(TweenPass::Late); }, AfterLateUpdates);
}

Sequence Tweens::NewSequence(const Living& owner) {
    auto sequence = std::make_shared<SequenceState>(*this);
    Begin(owner, sequence);
    return Sequence(std::move(sequence));
}

Tween Tweens::Begin(const Living& owner, std::shared_ptr<TweenState> tween) {
    tween->SetOwner(owner);
    tween->Wake();
    return Tween(std::move(tween));
}

void Tweens::Add(std::shared_ptr<TweenState> tween) { ListOf(tween->_pass).push_back(std::move(tween)); }

// Tweens that begin during a pass wait for the next one. Those that have ended or have speed 0 leave the list.
void Tweens::Step(TweenPass pass, double seconds, double unscaledSeconds) {
    auto& running = ListOf(pass);
    const std::size_t count = running.size();
    std::size_t kept = 0;
    for (std::size_t i = 0; i < count; ++i) {
        auto& tween = *running[i];  // stays where it is while the list grows
        const double step = tween._ignoresTimeScale ? unscaledSeconds : seconds;
        try {
            if (!(tween._isGliding && tween.Glide(step)) && tween.BelongsTo(pass)) tween.Advance(step);
        } catch (...) {
            tween.Kill();
            _loop.Report(std::current_exception());
        }
        if (tween._isGliding || tween.BelongsTo(pass)) {
            if (kept != i) running[kept] = std::move(running[i]);
            ++kept;
        } else {
            tween._isListed = false;
            tween.Wake();
        }
    }
    running.erase(running.begin() + static_cast<std::ptrdiff_t>(kept), running.begin() + static_cast<std::ptrdiff_t>(count));
}
