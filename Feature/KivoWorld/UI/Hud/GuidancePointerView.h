#pragma once
#include "Elements/Element.h"

#include <optional>

// The arrow that bounces beside whatever the learner should tap next.
class GuidancePointerView {
public:
    explicit GuidancePointerView(const Element& root);

    // The target is in screen pixels from the bottom left; without one the arrow hides. `now` is unscaled time.
    void SetTarget(const std::optional<Rect>& target, bool forcePointUp, double now);

private:
    void Place(const Rect& target, bool pointsUp);
    void Bounce(double seconds, bool pointsUp);

    std::shared_ptr<Element> _pointer, _arrow;
    std::optional<double> _shownSince;
    // What was last written to the elements.
    std::optional<Vector2> _position;
    std::optional<bool> _pointsUp;
    std::optional<float> _bounceOffset;
};
