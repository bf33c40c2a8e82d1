/*
 * Plays one toast as a coroutine: the banner grows from its hidden size to its laid-out size,
 * stays a while, then shrinks, slides out or, after a tap, vanishes. The pointer handlers and
 * DismissTapped don't end the coroutine themselves; they set flags that HoldAsync polls.
 * _presentation stands for the present toast, and HideToastImmediately ends it, which cancels what
 * that toast's coroutine is awaiting. The same method clears the inline styles that the animations
 * set, so each toast starts from the sheet's hidden look.
 */
#include "UI/Quests/QuestToastView.h"

#include "Elements/ImageElement.h"
#include "Elements/LabelElement.h"
#include "Runtime/Engine.h"
#include "Tasks/Finally.h"

namespace {

constexpr auto ToastHiddenClass = "toast--hidden";

struct ToastLook {
    const char* Badge;
    std::string_view Class;
};

ToastLook LookOf(QuestToastState state) {
    switch (state) {
        case QuestToastState::Accepted:
            return {"TASK ACCEPTED", "toast--accepted"};
        case QuestToastState::Completed:
            return {"TASK COMPLETED", "toast--completed"};
        case QuestToastState::Failed:
            return {"TASK FAILED", "toast--failed"};
        case QuestToastState::Reminder:
            return {"TASK REMINDER", "toast--accepted"};
        case QuestToastState::Retry:
            return {"TRY AGAIN", "toast--retry"};
    }
    // Reached by a value outside the enum. The empty class matches none of the names in Fill, so
    // the toast gets no state class.
    return {"TASK", ""};
}

}  // namespace

void QuestToastView::Bind(Element& root) {
    _characterImage = MandatoryQ<ImageElement>(root, "quest-toast-character-image");
    _container = MandatoryQ(root, "quest-toast-container");
    _banner = MandatoryQ(root, "quest-toast");
    _text = MandatoryQ<LabelElement>(root, "quest-toast-text");
    _badgeText = MandatoryQ<LabelElement>(root, "toast-badge-text");

    // The whole tree ignores touches at first; ShowToastAsync later opens just the container to
    // them, so the children never become the target.
    SetPickingModeRecursive(root, PickingMode::Ignore);
    _container->On<PointerDownEvent>(*this, [this](auto& event) { OnPointerDown(event); });
    _container->On<PointerMoveEvent>(*this, [this](auto& event) { OnPointerMove(event); });
    _container->On<PointerUpEvent>(*this, [this](auto& event) { OnPointerUp(event); });
    _container->On<PointerCaptureLostEvent>(*this, [this](auto&) { OnCaptureLost(); });
}

void QuestToastView::OnEnabled() {
    EnsureBound();
    HideToastImmediately();
}

Task<> QuestToastView::ShowToastAsync(std::string text, std::shared_ptr<const Texture> npcIcon, QuestToastState state,
                                      CancelToken token) {
    // Comes before anything is touched, so a call that is already cancelled leaves the toast on
    // screen alone.
    token.ThrowIfCancelled();
    EnsureBound();
    // Ends the previous presentation. Its coroutine then finds its own token cancelled and leaves
    // the view to this one.
    HideToastImmediately();
    _presentation.Restart();
    const CancelToken current = _presentation;
    // Either the caller's token or the end of this presentation stops the steps below. The guard
    // looks at the presentation alone: if just the caller cancels, the view still belongs to this
    // toast and has to be hidden.
    const CancelSource linked({token, current});
    const Finally hide([&] {
        if (!current.IsCancelled()) HideToastImmediately();  // else the view may belong to a newer toast
    });

    _isVisible = true;
    _animatedIn = _swipeDismissed = _tapDismissed = false;
    Fill(text, std::move(npcIcon), state);
    Root().SetDisplayed(true);
    _container->SetPicking(PickingMode::Position);
    SetShowing(true);

    co_await RevealToastAsync(linked);
    co_await HoldAsync(linked);
    _isVisible = false;
    // The container stays displayed and pickable during this delay and catches the second tap; the
    // hide guard takes it away afterwards.
    if (_tapDismissed) co_return co_await Delay(DoubleTapSeconds, linked, Clock::Unscaled);
    co_await (_swipeDismissed ? SwipeOutAsync(linked) : HideToastAsync(linked));
    // Whichever way the closing animation came to its end, a toast that was cut short is reported
    // as cancelled.
    linked.ThrowIfCancelled();
}

void QuestToastView::Fill(const std::string& text, std::shared_ptr<const Texture> npcIcon, QuestToastState state) {
    if (npcIcon) _characterImage->SetImage(std::move(npcIcon));
    _text->SetText(text);
    const ToastLook look = LookOf(state);
    _badgeText->SetText(look.Badge);
    // Goes through all the state classes, so the one from the previous toast comes off. A reminder
    // shares the class of an accepted toast.
    for (const std::string_view name : {"toast--accepted", "toast--completed", "toast--failed", "toast--retry"})
        _container->EnableClass(name, name == look.Class);
}

// Ends when the animation has begun.
Task<> QuestToastView::RevealToastAsync(CancelToken token) {
    // A banner that isn't on screen has no bounds yet, only the size that the sheet gives it while it is hidden.
    const Style& style = _banner->Resolved();
    // HideToastAsync shrinks the banner back to this size, so it is measured while the hidden
    // class is still on.
    if (!_banner->IsShown()) _hiddenSize = {style.Width.Pixels, style.Height.Pixels};
    const Vector2 from = _banner->IsShown() ? _banner->Bounds().Size() : _hiddenSize;
    const float opacity = style.Opacity;
    // Pins the present opacity before the class goes. Otherwise the open banner would take the
    // sheet's opacity during the frames that are needed to measure it.
    _banner->Set<&Style::Opacity>(opacity);
    _container->RemoveClass(ToastHiddenClass);

    // Whenever this is called, the interface lays the open banner out in between.
    co_await NextFrame(token);
    co_await AtPhase(Phase::EndOfFrame, token);
    // The banner now has its open layout, which gives the size to grow to. A hidden width of 40
    // and an open one of 300 animate from 40 to 300.
    const Vector2 to = _banner->Bounds().Size();
    _transition.Begin().Width(_revealSize, _banner, from.x, to.x).Height(_revealSize, _banner, from.y, to.y);
    _transition.Opacity(_revealOpacity, _banner, opacity, 1).Play();
    // Not awaited, so that the time on screen counts from the start of the reveal and a tap or
    // swipe can end the hold before the reveal is over.
    WatchRevealAsync(token).Forget();
}

Task<> QuestToastView::WatchRevealAsync(CancelToken token) {
    co_await _transition.ToTaskora(token);
    // The wait can also end through cancellation, and then the toast never opened fully.
    if (!token.IsCancelled()) _animatedIn = true;
}

// A finger on the toast keeps it open.
Task<> QuestToastView::HoldAsync(CancelToken token) {
    const double hideAt = RealTime() + _toastFadeDuration;
    const auto isOver = [this, hideAt] {
        // A swipe or tap ends the hold at once. The time limit alone doesn't while a finger is
        // down: released after the limit without a swipe, the toast closes on the next check.
        return _swipeDismissed || _tapDismissed || (!_drag && Clocks::HasReached(hideAt, RealTime()));
    };
    co_await WaitUntil(isOver, token);
}

Task<> QuestToastView::HideToastAsync(CancelToken token) {
    _text->Set<&Style::Width>(_text->Bounds().Width);  // so that it doesn't wrap anew
    _container->AddClass(ToastHiddenClass);
    const Vector2 from = _banner->Bounds().Size();
    _transition.Begin().Width(_hideSize, _banner, from.x, _hiddenSize.x).Height(_hideSize, _banner, from.y, _hiddenSize.y);
    _transition.Opacity(_hideOpacity, _banner, _banner->Resolved().Opacity, 0).Play();

    // If closing takes 0.5 s and the lead is 0.3 s, listeners hear false after 0.2 s. The min
    // keeps the delay at zero when the lead is longer than the closing.
    co_await Delay(HideSeconds() - std::min(_outroLeadSeconds, HideSeconds()), token, Clock::Unscaled);
    SetShowing(false);
    co_await _transition.ToTaskora(token);
}

Task<> QuestToastView::SwipeOutAsync(CancelToken token) {
    SetShowing(false);
    // Pins the open size before the hidden class is added, or the banner would shrink to its
    // hidden size while it slides out.
    _banner->Set<&Style::Width>(_banner->Bounds().Width);
    _banner->Set<&Style::Height>(_banner->Bounds().Height);
    _container->AddClass(ToastHiddenClass);
    _transition.Begin().Translate(_swipeOut, _banner, {_dragOffset, 0}, {Root().Bounds().Width, 0});
    _transition.Opacity(_swipeOut, _banner, _banner->Resolved().Opacity, 0).Play();
    co_await _transition.ToTaskora(token);

    // After a cancellation a newer toast may already be animating this width and height, so they
    // mustn't be cleared then.
    token.ThrowIfCancelled();
    _banner->Clear<&Style::Width>();
    _banner->Clear<&Style::Height>();
    co_await NextFrame(token);  // the next toast starts from the hidden size
}

void QuestToastView::DismissTapped() {
    // Also stops further presses from starting a drag. The coroutine goes on: HoldAsync sees the
    // flag and ends.
    _isVisible = false;
    _tapDismissed = true;
    _banner->Set<&Style::Visibility>(VisibilityStyle::Hidden);
    SetShowing(false);
}

void QuestToastView::HideToastImmediately() {
    // Comes before EndDrag, so that losing the pointer can't start a snap back.
    _isVisible = false;
    _presentation.End();
    // The animation has to stop before the styles are cleared below, or it could write them again.
    _transition.Cancel();
    // The view can be disabled before its elements were ever bound.
    if (IsBound()) {
        EndDrag();
        Root().SetDisplayed(false);
        _container->SetPicking(PickingMode::Ignore);
        _container->AddClass(ToastHiddenClass);
        // An animation that was cut short leaves its values behind.
        _banner->Clear<&Style::Translate>();
        _banner->Clear<&Style::Width>();
        _banner->Clear<&Style::Height>();
        _banner->Clear<&Style::Opacity>();
        _banner->Clear<&Style::Visibility>();
        _text->Clear<&Style::Width>();
    }
    SetShowing(false);
}

void QuestToastView::SetShowing(bool isShowing) {
    if (std::exchange(_isShowing, isShowing) != isShowing) ShowingChanged.Raise(isShowing);
}

double QuestToastView::RealTime() const { return GetEngine().Get<Loop>().Time().Real(); }
