#pragma once
#include "Loop/Loop.h"
#include "Tweens/Sequence.h"
#include "Tweens/ValueTween.h"

#include <array>
#include <type_traits>

// Moves values over time.
//
//   _fade.Cancel();  // the previous one, if it still runs
//   _fade = tweens.Play(*this, 0.0f, 1.0f, 0.3, [this](float alpha) { SetAlpha(alpha); }, Ease::OutQuad);
//   co_await _fade.Ended(Ended());
//
// A tween begins in the next pass, writes exactly its end value last, and is cancelled when its owner ends.
class Tweens final : public Living {
public:
    explicit Tweens(Loop& loop);

    template <class T>
    Tween Play(const Living& owner, T from, std::type_identity_t<T> to, double seconds,
               std::type_identity_t<std::function<void(const T&)>> write, Easing easing = {}) {
        return Begin(owner, std::make_shared<ValueTween<T>>(*this, std::move(from), std::move(to), seconds, std::move(write),
                                                            std::move(easing)));
    }
    // From whatever `read` says when the motion begins.
    template <class T>
    Tween PlayFrom(const Living& owner, std::type_identity_t<std::function<T()>> read, T to, double seconds,
                   std::type_identity_t<std::function<void(const T&)>> write, Easing easing = {}) {
        return Begin(owner, std::make_shared<ValueTween<T>>(*this, T(to), std::move(to), seconds, std::move(write),
                                                            std::move(easing), std::move(read)));
    }
    // Another start for a motion that was made with Play or PlayFrom.
    template <class T>
    static void SetFrom(const Tween& tween, T from) {
        if (auto* state = dynamic_cast<ValueTween<T>*>(tween._state.get())) state->SetFrom(std::move(from));
    }
    Sequence NewSequence(const Living& owner);

    // Moves the tweens of the manual pass.
    void StepManually(double seconds) { Step(TweenPass::Manual, seconds, seconds); }

private:
    friend class TweenState;
    using List = std::vector<std::shared_ptr<TweenState>>;

    Tween Begin(const Living& owner, std::shared_ptr<TweenState> tween);
    void Add(std::shared_ptr<TweenState> tween);
    void Step(TweenPass pass, double seconds, double unscaledSeconds);
    List& ListOf(TweenPass pass) { return _running[static_cast<std::size_t>(pass)]; }

    Loop& _loop;
    std::array<List, 4> _running;
};
