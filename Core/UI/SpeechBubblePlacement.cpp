/*
 * Places a bubble so that its tip ends a gap short of a target. The entry points store the
 * target's world position, Reposition converts it into the container's space, and PlaceAt compares
 * sides with Try, which changes nothing, before Apply writes the choice to the bubble. The side
 * tried first stays unless another is clearly better, so a followed target doesn't make the bubble
 * flicker between sides. OnCreated has to run first, as it remembers the authored side and pivot,
 * which Apply may overwrite.
 */
#include "UI/SpeechBubblePlacement.h"

#include "Canvas/Canvas.h"
#include "Canvas/LayoutGroup.h"
#include "Display/Camera.h"
#include "Maths/Numbers.h"
#include "Scene/SceneObject.h"

#include <algorithm>
#include <array>

namespace {

using Side = SdfSpeechBubbleTipSide;

constexpr float SlideTolerance = 1;        // units that the tip may miss, or the body overhang, and still count
constexpr float TipRestTolerance = 0.05f;  // in parts of the tip's travel

bool IsVertical(Side side) { return side == Side::Bottom || side == Side::Top; }
bool Contains(SpeechBubbleTipDirection direction, Side side) {
    return (int(direction) & int(IsVertical(side) ? SpeechBubbleTipDirection::Vertical : SpeechBubbleTipDirection::Horizontal)) !=
           0;
}
Side Opposite(Side side) {
    // Indexed by the enum's value, so the order must follow SdfSpeechBubbleTipSide: Left is 2, and
    // entry 2 is Right.
    constexpr std::array opposites{Side::Top, Side::Bottom, Side::Right, Side::Left};
    return opposites[std::size_t(side)];
}

}  // namespace

bool SpeechBubblePlacement::Placement::IsIdeal() const {
    return OnScreen && Miss <= SlideTolerance && TipOffRest() <= TipRestTolerance;
}

// Being on screen outweighs all else, then a smaller miss, then a tip nearer its rest. Differences
// within the tolerances are ties, and a full tie keeps the earlier side. Misses of 3 and 3.5 count
// as equal, so tips 0.1 and 0.25 off their rest decide, and 0.1 wins.
bool SpeechBubblePlacement::Placement::IsBetterThan(const Placement& other) const {
    if (OnScreen != other.OnScreen) return OnScreen;
    if (std::abs(Miss - other.Miss) > SlideTolerance) return Miss < other.Miss;
    return TipOffRest() < other.TipOffRest() - TipRestTolerance;
}

void SpeechBubblePlacement::OnCreated() {
    _authoredPivot = RectTransform::Of(Object()).Pivot();
    if (!_bubble) _bubble = Object().Find<SdfSpeechBubble>();
    SceneObject* parent = Object().Parent();
    if (!_container && parent) _container = parent->Find<RectTransform>();
    _canvas = Object().FindAbove<Canvas>();
    _isFormatted = false;
    if (const auto bubble = _bubble.Lock()) _preferredSide = _currentSide = bubble->TipSide();
}

void SpeechBubblePlacement::ShowAtWorldPosition(const Vector3& worldPosition, bool keepFormatting) {
    _trackedTarget = nullptr;
    _targetPosition = worldPosition;
    _hasTarget = true;
    Show(keepFormatting);
}

void SpeechBubblePlacement::SetTrackedTarget(Transform* target, bool keepFormatting) {
    if (!target) return;
    // Compared before the target is replaced, so that following the same object again keeps the
    // chosen side.
    const bool isSame = _trackedTarget.Lock().get() == &target->Object();
    _trackedTarget = target->Object();
    _targetPosition = target->Position();
    _hasTarget = true;
    Show(keepFormatting || isSame);
}

void SpeechBubblePlacement::Hide() {
    _trackedTarget = nullptr;
    _hasTarget = false;
    if (const auto bubble = _bubble.Lock())
        bubble->Object().SetActive(false);
    else
        Object().SetActive(false);
}

void SpeechBubblePlacement::Show(bool keepFormatting) {
    Object().SetActive(true);
    // The layout comes before the placement, which reads the bubble's size.
    LayoutGroup::Rebuild(Object());
    Reposition(keepFormatting);
}

void SpeechBubblePlacement::LateUpdate() {
    const auto target = _trackedTarget.Lock();
    if (!target) return;
    _targetPosition = target->GetTransform().Position();
    Reposition(true);
}

void SpeechBubblePlacement::OnRectChanged() {
    const Vector2 size = RectTransform::Of(Object()).Size();
    // The size is stored even without a target. A change of position alone goes no further, so the
    // move made by Apply doesn't start another placement.
    if (std::exchange(_lastSize, size) != size && _hasTarget && IsActive()) Reposition(true);
}

void SpeechBubblePlacement::Reposition(bool keepFormatting) {
    if (!_hasTarget || !_bubble || !_container) return;
    if (const auto target = TargetInContainer()) PlaceAt(*target, keepFormatting);
}

std::optional<Vector2> SpeechBubblePlacement::TargetInContainer() const {
    const auto canvas = _canvas.Lock();
    if (!canvas) return {};
    const View interface = canvas->GetView();
    const auto camera = _worldCamera.Lock();
    const Vector3 screen = camera ? camera->WorldToScreen(_targetPosition) : interface.WorldToScreen(_targetPosition);
    // A point behind the camera has no usable place on the screen, so the bubble stays where it
    // was.
    if (camera && screen.z < 0) return {};
    return _container->PointFromScreen(Vector2(screen), interface);
}

void SpeechBubblePlacement::PlaceAt(Vector2 target, bool keepFormatting) {
    _targetOffsetToFit = {0, 0};
    if (!_container->GetRect().Contains(target)) {
        const Side side = EdgeSide(target);
        return Apply(side, Try(side, target, true));
    }
    Side side = keepFormatting && _isFormatted ? _currentSide : _automaticDirection ? RoomiestSide(target) : _preferredSide;
    Placement best = Try(side, target, false);
    if (best.IsIdeal()) return Apply(side, best);

    FindCandidates(side, target);
    for (const Side candidate : _candidates)
        if (const Placement placement = Try(candidate, target, false); placement.IsBetterThan(best)) {
            best = placement;
            side = candidate;
        }
    if (best.OnScreen) return Apply(side, best);

    // No side fits, so the best one is pushed inwards. Both trials agree along the side, so the
    // offset holds only the push at right angles to it.
    const Placement pushed = Try(side, target, true);
    _targetOffsetToFit = pushed.Center - best.Center;
    Apply(side, pushed);
}

bool SpeechBubblePlacement::Allows(Side side) const { return side == _preferredSide || Contains(_tipDirection, side); }

// For a target outside the container: the side that faces it.
Side SpeechBubblePlacement::EdgeSide(Vector2 target) const {
    const Rect room = _container->GetRect();
    // How far the target lies beyond the container on each axis, negative if within. At 50 past
    // the right edge and 20 past the top, Right is tried first, then Top.
    const float beside = std::max(room.X - target.x, target.x - room.Max().x);
    const float above = std::max(room.Y - target.y, target.y - room.Max().y);
    Side first = target.x < room.Centre().x ? Side::Left : Side::Right;
    Side second = target.y < room.Centre().y ? Side::Bottom : Side::Top;
    if (beside < above) std::swap(first, second);
    return Allows(first) ? first : Allows(second) ? second : _preferredSide;
}

Side SpeechBubblePlacement::RoomiestSide(Vector2 target) const {
    const Rect room = _container->GetRect();
    const auto bubble = _bubble.Lock();
    const Vector2 size = bubble->GetRectTransform().Size();
    const auto roomBehind = [&](Side side) {
        // The body lies opposite the tip, so a Bottom tip needs the room above the target. With
        // 500 there, a body 120 high, a tip of 28, no gap and a padding of 16, 336 are left. A
        // negative result means that it won't fit.
        const float whole = side == Side::Bottom ? room.Max().y - target.y
                            : side == Side::Top  ? target.y - room.Y
                            : side == Side::Left ? room.Max().x - target.x
                                                 : target.x - room.X;
        return whole - (IsVertical(side) ? size.y : size.x) - bubble->TipLength() - _tipGap - _edgePadding;
    };
    Side best = _preferredSide;
    for (const Side side : {Side::Top, Side::Bottom, Side::Left, Side::Right})
        if (Allows(side) && roomBehind(side) > roomBehind(best)) best = side;
    return best;
}

void SpeechBubblePlacement::FindCandidates(Side start, Vector2 target) {
    const Vector2 centre = _container->GetRect().Centre();
    // Of the two sides across, the one facing the nearer edge goes first, since its body then
    // reaches towards the container's middle.
    const Side across =
        IsVertical(start) ? (target.x < centre.x ? Side::Left : Side::Right) : (target.y < centre.y ? Side::Bottom : Side::Top);
    _candidates.clear();
    for (const Side side : {Opposite(start), across, Opposite(across)})
        if (Contains(_tipDirection, side)) _candidates.push_back(side);
}

// The tip positions that the mode allows.
Vector2 SpeechBubblePlacement::TipSpan() const {
    if (_tipPositionMode == SpeechBubbleTipPositionMode::Free) return {0, 1};
    // Both ends are equal, so Try can only give back the position that the bubble already has.
    if (_tipPositionMode == SpeechBubbleTipPositionMode::Locked) return Vector2(_bubble->TipPosition());
    // Sorted, because std::clamp in Try needs the lower end first.
    const float a = Clamp01(_tipPositionRange.x), b = Clamp01(_tipPositionRange.y);
    return {std::min(a, b), std::max(a, b)};
}

SpeechBubblePlacement::Placement SpeechBubblePlacement::Try(Side side, Vector2 target, bool pushBack) const {
    const auto bubble = _bubble.Lock();
    const Vector2 normal = NormalOf(side), tangent = TangentOf(side), size = bubble->GetRectTransform().Size();
    const int along = IsVertical(side) ? 0 : 1, out = 1 - along;
    const float length = bubble->TipLength(), travel = bubble->GetTipTravel(side);
    const Rect room = _container->GetRect();
    Vector2 least = room.Min() + _edgePadding + size / 2.0f, most = room.Max() - _edgePadding - size / 2.0f;

    const Vector2 span = TipSpan();
    // Turns a position into a distance from the side's middle: with a travel of 100, 0.5 gives 0
    // and 0.75 gives 50.
    const auto offsetOf = [&](float position) { return travel * (2 * position - 1); };
    Placement placement;
    // The allowed position nearest the middle: 0.6 for a span of 0.6 to 0.8, 0.3 for 0.1 to 0.3.
    placement.RestPosition = span.x > 0.5f ? span.x : std::min(span.y, 0.5f);
    const float rest = offsetOf(placement.RestPosition);
    // The point of the tip, at its rest place, a gap short of the target.
    const Vector2 ideal = target - normal * (_tipGap + length) - size / 2.0f * normal - tangent * rest;
    placement.Center = ideal;

    // std::clamp needs ordered limits, so a body too large for the container is centred instead.
    const bool hasRoom = least[along] <= most[along];
    placement.Center[along] = hasRoom ? std::clamp(ideal[along], least[along], most[along]) : (least[along] + most[along]) / 2;
    // Where the edge holds the body back, the tip slides to make up for it. If the body stops 130
    // short and the tip can go only 100 from a rest in the middle, TipPosition becomes 1 and Miss
    // 30.
    const float shift = ideal[along] - placement.Center[along];
    const float offset = std::clamp(rest + shift, offsetOf(span.x), offsetOf(span.y));
    placement.TipPosition = travel > 0 ? Clamp01((travel + offset) / (2 * travel)) : placement.RestPosition;
    placement.Miss = std::abs(shift - (offset - rest));

    (normal[out] > 0 ? most[out] : least[out]) -= normal[out] * length;
    // The limit on the tip's side has been drawn in by the tip's length, so the tip has to fit as
    // well as the body.
    bool fits = ideal[out] >= least[out] - SlideTolerance && ideal[out] <= most[out] + SlideTolerance;
    if (pushBack && least[out] <= most[out]) {
        placement.Center[out] = std::clamp(ideal[out], least[out], most[out]);
        fits = true;
    }
    placement.OnScreen = fits && hasRoom;
    return placement;
}

void SpeechBubblePlacement::Apply(Side side, const Placement& placement) {
    const auto bubble = _bubble.Lock();
    const auto container = _container.Lock();
    _currentSide = side;
    _isFormatted = true;
    bubble->SetTipSide(side);
    bubble->SetTipPosition(placement.TipPosition);

    RectTransform& rect = bubble->GetRectTransform();
    Vector2 position = placement.Center - container->GetRect().Centre();
    const SceneObject* parent = bubble->Object().Parent();
    if (const auto* frame = parent ? parent->Find<RectTransform>() : nullptr; frame && frame != container.get()) {
        const Vector3 world = container->GetTransform().PointToWorld({placement.Center, 0});
        position = Vector2(frame->GetTransform().PointFromWorld(world)) - frame->GetRect().Centre();
    }
    // The anchored position is that of the pivot, so the pivot has to move first. With a pivot at
    // the lower edge and a height of 120, the position drops by 60.
    if (_pivotFollowsTip) MovePivotToTip(side);
    position += (rect.Pivot() - 0.5f) * rect.Size();
    if (!Approximately(rect.AnchoredPosition(), position)) rect.SetAnchoredPosition(position);
}

// So that an animation that scales the bubble grows it out of what it points at.
void SpeechBubblePlacement::MovePivotToTip(Side side) {
    Vector2 pivot = _authoredPivot;
    pivot[IsVertical(side) ? 1 : 0] = side == Side::Top || side == Side::Right ? 1 : 0;
    RectTransform& rect = _bubble->GetRectTransform();
    if (!Approximately(rect.Pivot(), pivot)) rect.SetPivot(pivot);
}
