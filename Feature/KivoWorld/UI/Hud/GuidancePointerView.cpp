/*
 * Puts the pointer above or below its target and lets the arrow bounce. SetTarget is given the
 * time and does everything in one pass: show or hide, convert the rectangle, place, bounce. The
 * last values are kept so that unchanged styles aren't set again.
 */
#include "UI/Hud/GuidancePointerView.h"

#include "Elements/Panel.h"
#include "Maths/Numbers.h"
#include "UI/VisualElementExtensions.h"

#include <numbers>

namespace {

constexpr float PointerGap = 32, PointerBounceDistance = 8;
constexpr double PointerBounceSeconds = 1.2;

}  // namespace

GuidancePointerView::GuidancePointerView(const Element& root)
    : _pointer(MandatoryQ(root, "ui-pointer")), _arrow(MandatoryQ(root, "ui-pointer-image")) {}

void GuidancePointerView::SetTarget(const std::optional<Rect>& target, bool forcePointUp, double now) {
    // True only when a target appears or goes. Moving from one target to another keeps the start
    // time, so the bounce runs on.
    if (target.has_value() != _shownSince.has_value()) {
        _shownSince = target ? std::optional(now) : std::nullopt;
        _pointer->EnableClass("ui-pointer--shown", target.has_value());
    }
    if (!target || !_pointer->IsShown()) return;

    const Panel& panel = *_pointer->GetPanel();
    const float scale = panel.PixelsPerUnit();
    // From pixels with the origin at the bottom to panel units from the top: with scale 2 and a
    // panel 600 high, a target from 900 to 1000 begins at 600 - 500 = 100.
    const Rect onPanel{target->X / scale, panel.Size().y - target->Max().y / scale, target->Width / scale,
                       target->Height / scale};
    // In the upper half the pointer stands below its target, where there is more room.
    const bool pointsUp = forcePointUp || onPanel.Centre().y < panel.Size().y / 2;
    Place(onPanel, pointsUp);
    Bounce(now - *_shownSince, pointsUp);
}

void GuidancePointerView::Place(const Rect& target, bool pointsUp) {
    const Vector2 size = _pointer->Bounds().Size();
    const Vector2 position(target.Centre().x - size.x / 2,
                           pointsUp ? target.Max().y + PointerGap : target.Y - size.y - PointerGap);
    if (!_position || glm::distance(*_position, position) >= 1e-5f) {
        _position = position;
        _pointer->Set<&Style::Translate>(position);
    }
    if (std::exchange(_pointsUp, pointsUp) != pointsUp) _arrow->Set<&Style::Rotate>(pointsUp ? 180 : 0);
}

void GuidancePointerView::Bounce(double seconds, bool pointsUp) {
    // Swings smoothly from 0 to 1 and back: 0 at the start, 1 after 0.6 seconds, 0 again after
    // 1.2.
    const auto part = float(1 - std::cos(seconds * 2 * std::numbers::pi / PointerBounceSeconds)) / 2;
    // Moves towards the target in both cases, so the gap shrinks from 32 to 24 and grows again.
    const float offset = part * (pointsUp ? -PointerBounceDistance : PointerBounceDistance);
    if (_bounceOffset && Approximately(*_bounceOffset, offset)) return;
    _bounceOffset = offset;
    _arrow->Set<&Style::Translate>(Vector2(0, offset));
}
