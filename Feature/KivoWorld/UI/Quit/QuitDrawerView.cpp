/*
 * Slides a sheet up over a darkening backdrop and down again, with a mascot widget that follows
 * it. Show lays the sheet out unseen, SlideIn starts the movement once the height is known, and
 * Dismiss reverses it and ends in HideImmediately, which raises Hidden. _offset and _backdropAlpha
 * hold the current animated values, so a new Move starts where the last one stopped.
 */
#include "UI/Quit/QuitDrawerView.h"

#include "Elements/ButtonElement.h"
#include "Elements/Documents.h"
#include "Elements/ScheduledItem.h"
#include "Runtime/Engine.h"
#include "Tweens/Tweens.h"

namespace {

constexpr double LayoutWaitSeconds = 0.016, SlideInSeconds = 0.35, SlideOutSeconds = 0.3, BackdropSeconds = 0.25;
constexpr float OpenBackdropAlpha = 0.8f;

const Curve DrawerSlideCurve{
    {{.Time = 0, .Value = 0, .OutTangent = 3.9411764f, .OutWeight = 0.17f}, {.Time = 1, .Value = 1, .InWeight = 0.76f}}};
const Curve DrawerBackdropCurve{{{.Time = 0, .Value = 0, .OutWeight = 0.42f}, {.Time = 1, .Value = 1, .InWeight = 0.42f}}};

}  // namespace

void QuitDrawerView::Bind(Element& root) {
    root.SetPicking(PickingMode::Ignore);
    _overlay = MandatoryQ(root, "quit-overlay");
    _drawer = MandatoryQ(root, "quit-drawer");
    _kivoPlaceholder = MandatoryQ(root, "quit-sad-kivo");
    _keepLearning = MandatoryQ<ButtonElement>(root, "quit-keep-learning");
    _keepLearning->OnClick(*this, [this] { Hide(); });
    MandatoryQ<ButtonElement>(root, "quit-leave")->OnClick(*this, [this] { RequestLeave(); });

    // The mascot's place depends on the screen size, the sheet and the placeholder, so a change to
    // any of them recomputes it.
    for (const auto& element : {_overlay, _drawer, _kivoPlaceholder})
        element->On<GeometryChangedEvent>(*this, [this](auto&) { UpdateKivoBounds(); });
    // Back goes no further than the overlay and does not dismiss the sheet.
    _overlay->On<BackEvent>(*this, [](BackEvent& back) { back.Stop(); });
    _opening = _drawer->Schedule(*this, [this] { SlideIn(); });
}

void QuitDrawerView::Show() {
    EnsureBound();
    // Ends a slide-out that may still be running before the state is reset.
    StopMoving();
    _isOpen = _acceptsInput = true;
    _overlay->SetDisplayed(true);
    _drawer->Set<&Style::Visibility>(VisibilityStyle::Hidden);  // until its height is known
    SetOffset(0);
    SetBackdropAlpha(0);
    _opening->Once(LayoutWaitSeconds);
    GetEngine().Get<Documents>().Screen().Focus(_keepLearning);
}

void QuitDrawerView::SlideIn() {
    const float height = _drawer->Bounds().Height;
    // Tries again until layout has given a height. Written as a negation so that NaN also counts
    // as not ready.
    if (!(height > 0)) return _opening->Once(LayoutWaitSeconds);
    // Puts the sheet a full height down while it is still invisible: one 400 high starts at 400
    // and moves to 0. The mascot is requested after this, so its first bounds already use that
    // offset.
    SetOffset(height);
    KivoRequested.Raise();
    _drawer->Set<&Style::Visibility>(VisibilityStyle::Visible);
    Move(0, SlideInSeconds, DrawerSlideCurve, OpenBackdropAlpha);
}

void QuitDrawerView::Dismiss(bool leaves) {
    // The first dismissal decides: a leave request during the slide-out of a plain Hide is
    // dropped, and LeaveRequested is not raised.
    if (!std::exchange(_acceptsInput, false)) return;
    StopMoving();
    Move(_drawer->Bounds().Height, SlideOutSeconds, Ease::OutQuad, 0);
    _transition.OnComplete([this, leaves] {
        HideImmediately();
        if (leaves) LeaveRequested.Raise();
    });
}

void QuitDrawerView::HideImmediately() {
    // OnDisabled may come before the view was ever bound. Once bound, each call raises Hidden,
    // even if the sheet was already down, so listeners must bear repeats.
    if (!IsBound()) return;
    StopMoving();
    _overlay->SetDisplayed(false);
    _isOpen = _acceptsInput = false;
    Hidden.Raise();
}

void QuitDrawerView::StopMoving() {
    _opening->Pause();
    _transition.Cancel();
}

void QuitDrawerView::Move(float offset, double seconds, Easing easing, float backdropAlpha) {
    auto& tweens = GetEngine().Get<Tweens>();
    const auto setOffset = [this](float value) { SetOffset(value); };
    const auto setAlpha = [this](float value) { SetBackdropAlpha(value); };
    // Both tweens start together, but the backdrop takes 0.25 seconds each way, so it is done 0.1
    // seconds before the sheet has risen and 0.05 before it has sunk.
    _transition = tweens.NewSequence(*this)
                      .Append(tweens.Play(*this, _offset, offset, seconds, setOffset, std::move(easing)))
                      .Join(tweens.Play(*this, _backdropAlpha, backdropAlpha, BackdropSeconds, setAlpha, DrawerBackdropCurve))
                      .IgnoreTimeScale();
}

void QuitDrawerView::SetOffset(float offset) {
    _offset = offset;
    _drawer->Set<&Style::Translate>(Vector2(0, offset));
    UpdateKivoBounds();
}

void QuitDrawerView::SetBackdropAlpha(float alpha) {
    _backdropAlpha = alpha;
    _overlay->Set<&Style::Background>(WithAlpha(Color::Black, alpha));
}

void QuitDrawerView::SetKivo(Ref<QuitKivoVectaView> kivo) {
    _kivo = std::move(kivo);
    if (!_kivo) return;
    // Placed before it plays, so it does not first appear at an old position.
    UpdateKivoBounds();
    _kivo->Play();
}

void QuitDrawerView::UpdateKivoBounds() {
    const Vector2 screen = _overlay->Bounds().Size();
    // Before layout the screen size is not positive, and the division below would fail.
    if (!_kivo || !(screen.x > 0 && screen.y > 0)) return;
    // The drawer's own transform is that of the last pass, and would leave the mascot a frame behind.
    const Rect content = _kivoPlaceholder->ContentBounds();
    const Vector2 inDrawer = _drawer->FromWorld(_kivoPlaceholder->WorldTransform() * content.Min());
    // Layout position plus current offset: with the sheet at (0, 1400), the placeholder at (300,
    // 100) in it and an offset of 200, the corner is (300, 1700). On a 1000 by 2000 screen that is
    // (0.3, 0.85).
    const Vector2 corner = _drawer->Bounds().Min() + inDrawer + Vector2(0, _offset);
    _kivo->SetViewportBounds(Rect::Between(corner / screen, (corner + content.Size()) / screen));
}
