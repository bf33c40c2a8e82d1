// Animates inline styles of several elements together, on unscaled time. When it ends, the inline styles are cleared, so the
// sheets apply again; when it is cancelled, they keep their current values.
//
//     _transition.Begin().Opacity(_fade, banner, 0, 1).Translate(_slide, banner, {0, 40}, {0, 0}).Play();
//     co_await _transition.ToTaskora(token);
#pragma once
#include "Elements/Element.h"
#include "UI/Motion/SegmentedMotion.h"
#include "UI/Motion/UiTKMotion.h"

class Component;

class UiTKTransition {
public:
    using ElementPtr = std::shared_ptr<Element>;

    explicit UiTKTransition(const Component& owner) : _owner(owner) {}

    // Cancels the previous run. Call it before the methods below, each of which writes its start value at once.
    UiTKTransition& Begin();
    UiTKTransition& Opacity(const UiTKMotion& motion, const ElementPtr& element, float from, float to, float extraDelay = 0);
    UiTKTransition& Width(const UiTKMotion& motion, const ElementPtr& element, float from, float to, float extraDelay = 0);
    UiTKTransition& Height(const UiTKMotion& motion, const ElementPtr& element, float from, float to, float extraDelay = 0);
    UiTKTransition& Translate(const UiTKMotion& motion, const ElementPtr& element, Vector2 from, Vector2 to,
                              float extraDelay = 0);
    UiTKTransition& Translate(const SegmentedMotion& motion, const ElementPtr& element, Vector2 from, Vector2 to,
                              float extraDelay = 0);
    UiTKTransition& Scale(const UiTKMotion& motionX, const UiTKMotion& motionY, const ElementPtr& element, float from, float to,
                          float extraDelay = 0);
    UiTKTransition& Scale(const SegmentedMotion& motionX, const SegmentedMotion& motionY, const ElementPtr& element, float from,
                          float to, float extraDelay = 0);
    void Play();

    void Cancel() { _handle.Cancel(); }
    bool IsPlaying() const { return _handle.IsAlive(); }
    // Ends when the run ends, or when it is cancelled or replaced. Cancelling the token cancels the run.
    Task<> ToTaskora(CancelToken token = {}) const { return _handle.Ended(std::move(token)); }

private:
    class ScaleTarget;
    template <auto Member, class T>
    UiTKTransition& Add(const UiTKMotion& motion, const ElementPtr& element, T from, T to, float extraDelay);
    // A tween that passes the elapsed seconds of a segmented motion to `write`.
    Tween SegmentClock(const SegmentedMotion& motion, float extraDelay, std::function<void(float)> write);
    void Join(const Tween& tween, const ElementPtr& element, StyleProperty property);
    void RequireBegun() const;
    Tweens& AllTweens() const;

    const Component& _owner;
    Sequence _sequence;  // while it is being put together
    Tween _handle;
    std::vector<std::pair<ElementPtr, StyleProperty>> _animated;
};
