/*
 * Gathers tweens on inline styles into one paused sequence and then runs them together. Begin
 * opens the sequence, each movement writes its start value and inserts its tween, and Play moves
 * the sequence into the handle and starts it. _animated records which style of which element was
 * touched, so that completion can clear it. A movement or a Play outside that span throws.
 */
#include "UI/Motion/UiTKTransition.h"

#include "Runtime/Engine.h"
#include "Scene/Component.h"

// Both axes of one element, each moved by a tween of its own.
class UiTKTransition::ScaleTarget {
public:
    ScaleTarget(ElementPtr element, float scale) : _element(std::move(element)), _scale(scale, scale) { Write(); }
    // The style holds both axes in one value, so the tween of one axis has to write the latest
    // value of the other along with its own.
    void Set(int axis, float scale) {
        _scale[axis] = scale;
        Write();
    }

private:
    void Write() { _element->Set<&Style::Scale>(_scale); }
    ElementPtr _element;
    Vector2 _scale;
};

Tweens& UiTKTransition::AllTweens() const { return _owner.GetEngine().Get<Tweens>(); }

UiTKTransition& UiTKTransition::Begin() {
    Cancel();
    // Drops a sequence that was begun but never played, which Cancel doesn't reach because it sees
    // just the handle.
    _sequence.Cancel();
    _animated.clear();
    _sequence = AllTweens().NewSequence(_owner);
    _sequence.IgnoreTimeScale();
    _sequence.Pause();
    return *this;
}

void UiTKTransition::Join(const Tween& tween, const ElementPtr& element, StyleProperty property) {
    // Everything is inserted at time 0, so movements follow one another by their delays alone, not
    // by the order of the calls.
    _sequence.Insert(0, tween);
    _animated.emplace_back(element, property);
}

template <auto Member, class T>
UiTKTransition& UiTKTransition::Add(const UiTKMotion& motion, const ElementPtr& element, T from, T to, float extraDelay) {
    RequireBegun();
    // The tween writes nothing while its delay lasts, so without this the element would keep its
    // old look until then.
    element->Set<Member>(from);
    Join(motion.Create<T>(AllTweens(), _owner, from, to, extraDelay, [element](const T& value) { element->Set<Member>(value); }),
         element, PropertyOf<Member>());
    return *this;
}

UiTKTransition& UiTKTransition::Opacity(const UiTKMotion& motion, const ElementPtr& element, float from, float to,
                                        float extraDelay) {
    return Add<&Style::Opacity>(motion, element, from, to, extraDelay);
}
UiTKTransition& UiTKTransition::Width(const UiTKMotion& motion, const ElementPtr& element, float from, float to,
                                      float extraDelay) {
    return Add<&Style::Width>(motion, element, from, to, extraDelay);
}
UiTKTransition& UiTKTransition::Height(const UiTKMotion& motion, const ElementPtr& element, float from, float to,
                                       float extraDelay) {
    return Add<&Style::Height>(motion, element, from, to, extraDelay);
}
UiTKTransition& UiTKTransition::Translate(const UiTKMotion& motion, const ElementPtr& element, Vector2 from, Vector2 to,
                                          float extraDelay) {
    return Add<&Style::Translate>(motion, element, from, to, extraDelay);
}

Tween UiTKTransition::SegmentClock(const SegmentedMotion& motion, float extraDelay, std::function<void(float)> write) {
    // The tween runs from 0 to the end in that many seconds, so its value is the elapsed time and
    // the easing is left to the segments. Segments that end at 0.2 and 0.5 give a clock from 0 to
    // 0.5.
    const float end = motion.EndSeconds();
    return AllTweens()
        .Play<float>(_owner, 0, end, end, [write = std::move(write)](float seconds) { write(seconds); })
        .SetDelay(extraDelay);
}

UiTKTransition& UiTKTransition::Translate(const SegmentedMotion& motion, const ElementPtr& element, Vector2 from, Vector2 to,
                                          float extraDelay) {
    RequireBegun();
    element->Set<&Style::Translate>(from);
    // The lambda copies the motion, so the caller's need not outlive this call. Evaluate gives the
    // part of the way covered: 0.5 between {0, 40} and {0, 0} places the element at {0, 20}.
    Join(SegmentClock(motion, extraDelay,
                      [=](float seconds) { element->Set<&Style::Translate>(from + (to - from) * motion.Evaluate(seconds)); }),
         element, PropertyOf<&Style::Translate>());
    return *this;
}

UiTKTransition& UiTKTransition::Scale(const UiTKMotion& motionX, const UiTKMotion& motionY, const ElementPtr& element, float from,
                                      float to, float extraDelay) {
    RequireBegun();
    // Shared by the tweens of both axes, whose lambdas keep it alive.
    const auto target = std::make_shared<ScaleTarget>(element, from);
    for (const int axis : {0, 1})
        Join((axis == 0 ? motionX : motionY)
                 .Create<float>(AllTweens(), _owner, from, to, extraDelay, [=](float scale) { target->Set(axis, scale); }),
             element, PropertyOf<&Style::Scale>());
    return *this;
}

UiTKTransition& UiTKTransition::Scale(const SegmentedMotion& motionX, const SegmentedMotion& motionY, const ElementPtr& element,
                                      float from, float to, float extraDelay) {
    RequireBegun();
    const auto target = std::make_shared<ScaleTarget>(element, from);
    for (const int axis : {0, 1}) {
        const auto& motion = axis == 0 ? motionX : motionY;
        Join(SegmentClock(motion, extraDelay,
                          [=](float seconds) { target->Set(axis, from + (to - from) * motion.Evaluate(seconds)); }),
             element, PropertyOf<&Style::Scale>());
    }
    return *this;
}

void UiTKTransition::RequireBegun() const {
    if (!_sequence.IsAlive()) throw std::logic_error("a transition takes no movement before Begin or after Play");
}

void UiTKTransition::Play() {
    RequireBegun();
    // This leaves _sequence empty, so RequireBegun refuses further movements until the next Begin,
    // while Cancel and IsPlaying now reach the run through _handle.
    _handle = std::exchange(_sequence, {});
    // Captures a copy of the list, since the next Begin empties _animated.
    _handle.OnComplete([animated = _animated] {
        for (const auto& [element, property] : animated) element->ClearInline(property);
    });
    _handle.PlayForward();
}
