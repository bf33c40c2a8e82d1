/*
 * Keeps toasts in a queue and has a single coroutine hand them to the view one by one. Add starts
 * that coroutine when nothing is shown or waiting; it then waits for a moment when a toast may
 * open, moves the front one into _shown and presents it. Clicks and the repeat check read _shown,
 * which is reset after each toast. Alongside, the queue publishes whether toasts are showing or
 * due, and it gives the reward director a stage that waits for the present toast to open.
 */
#include "UI/Quests/QuestToastQueue.h"

#include "Foundation/KivoWorldLog.h"
#include "Records/EnumNames.h"
#include "Tasks/Finally.h"
#include "UI/Quests/QuestToastPolicy.h"

#include <fmt/format.h>

namespace {

constexpr double ToastAnimatedInTimeoutSeconds = 2;

// In the order of QuestToastState.
constexpr std::array TrackedToastStates{"accepted", "completed", "failed", "reminder", "retry"};

}  // namespace

void QuestToastQueue::Construct(const IPostDialogueGate& dialogueGate, OpenList& openList, ISfxManager& sfx,
                                IKivoWorldTrackingCoordinator& tracking, IRewardPresentationDirector& director,
                                IQuestDestinationResolver& destinations, IQuestNavigator& navigator,
                                IPublisher<QuestToastShowingSignal>& showing, ISubscriber<DialogueStartedSignal>& dialogueStarted,
                                ISubscriber<MenuOpenedSignal>& menuOpened) {
    _dialogueGate = &dialogueGate;
    _openList = &openList;
    _sfx = &sfx;
    _tracking = &tracking;
    _director = &director;
    _destinations = &destinations;
    _navigator = &navigator;
    _showing = &showing;
    // MayShow is asked only before a toast opens, so one that is already open has to be sent away
    // here. It isn't queued again; the toasts behind it wait until MayShow allows them.
    const auto makeWay = [this] {
        if (_view) _view->HideToastImmediately();
    };
    dialogueStarted.Subscribe(*this, [makeWay](const auto&) { makeWay(); });
    menuOpened.Subscribe(*this, [makeWay](const auto&) { makeWay(); });
}

void QuestToastQueue::OnStarted() {
    _view->Clicked.Subscribe(*this, [this] { HandleClicked(); });
    _view->ShowingChanged.Subscribe(*this, [this](bool) { PublishShowing(); });
    _director->RegisterStage(RewardStage::Toast, RewardStageHandler::Of<&QuestToastQueue::AwaitActiveToastAsync>(*this));
}

void QuestToastQueue::OnDisabled() {
    if (_view) _view->HideToastImmediately();
    PublishShowing();
}

void QuestToastQueue::OnDestroyed() {
    // Before Construct there is no director to call. The handler is built from the same method and
    // object as in OnStarted, so that it names the same registration.
    if (IsConstructed())
        _director->UnregisterStage(RewardStage::Toast, RewardStageHandler::Of<&QuestToastQueue::AwaitActiveToastAsync>(*this));
}

void QuestToastQueue::Add(QuestToast toast) {
    const auto isSame = [&](const QuestToast& other) { return other.State == toast.State && other.QuestKey == toast.QuestKey; };
    const bool isRepeated = (_shown && isSame(*_shown)) || std::ranges::any_of(_waiting, isSame);
    // Only reminders with a quest key are dropped as repeats. A second completed toast for the
    // same quest is queued, and so are previews, whose empty keys would otherwise make them all
    // look alike.
    if (isRepeated && QuestToastPolicy::IsReminder(toast.State) && !toast.QuestKey.empty()) return;

    // Has to be read before the push, after which the queue is no longer idle. It keeps a second
    // RunAsync from starting beside the first.
    const bool wasIdle = IsIdle();
    _waiting.push_back(std::move(toast));
    PublishShowing();
    if (wasIdle) RunAsync().Forget();
}

Task<> QuestToastQueue::RunAsync() {
    while (!_waiting.empty()) {
        // The toast stays in _waiting during this wait, so the queue doesn't count as idle and a
        // repeated reminder still finds it.
        co_await WaitUntil([this] { return MayShow(); }, Ended());
        _shown = std::move(_waiting.front());
        _waiting.pop_front();
        // The queue goes on after a toast that was cut short or failed: the celebration waits until it is empty.
        try {
            co_await Quietly(PresentAsync());
        } catch (const std::exception& failure) { KivoWorldLog.Exception(failure); }
        _shown.reset();
    }
    // A last toast that was stale never reached the view, so no ShowingChanged came for it; this
    // call takes back the published true.
    PublishShowing();
}

Task<> QuestToastQueue::PresentAsync() {
    const QuestToast toast = *_shown;
    // Asked after the wait and before tracking and sound, so a stale toast leaves no trace of
    // either.
    if (toast.IsStale && toast.IsStale()) co_return;
    if (!toast.QuestKey.empty())
        _tracking->TrackUiShow("hud", "toast", "quest_toast", TrackedToastStates.at(std::size_t(toast.State)));
    if (toast.State == QuestToastState::Completed) _sfx->Play(_questCompletedSfx);
    co_await _view->ShowToastAsync(toast.Text, toast.Icon, toast.State, Ended());
}

bool QuestToastQueue::MayShow() const {
    return IsActive() && _view && _view->IsActive() && !_dialogueGate->IsDialogueGateActive() && !_openList->IsAny();
}

void QuestToastQueue::PublishShowing() {
    // Waiting toasts count as showing, even while a conversation holds them back. With two toasts
    // queued, the first one's closing therefore publishes nothing, and listeners get one true and
    // one false for the whole run.
    const bool isShowing = IsActive() && ((_view && _view->IsShowing()) || !_waiting.empty());
    if (std::exchange(_publishedShowing, isShowing) != isShowing) _showing->Publish({isShowing});
}

Task<> QuestToastQueue::AwaitActiveToastAsync(RewardContext, CancelToken token) {
    if (IsIdle()) co_return;
    CancelSource patience({token});
    patience.CancelAfter(ToastAnimatedInTimeoutSeconds);
    // Running out of patience and being cancelled by the caller both end this wait quietly. The
    // check after it tells them apart: after two seconds the stage simply goes on, while a
    // cancelled caller gets its cancellation.
    co_await Quietly(WaitUntil([this] { return _view && _view->AnimatedIn(); }, patience));
    token.ThrowIfCancelled();
}

void QuestToastQueue::HandleClicked() {
    if (!_shown || !QuestToastPolicy::IsTappable(_shown->State)) return;
    // A copy, because _shown is reset once the presentation ends.
    const QuestToast toast = *_shown;
    _view->DismissTapped();

    const auto destination = toast.QuestKey.empty()
                                 ? _destinations->TryResolveNpc(toast.NpcKey)
                                 : _destinations->TryResolve(toast.QuestKey, toast.State == QuestToastState::Retry);
    if (!destination)
        return KivoWorldLog.Warning(
            fmt::format("Tapped quest toast ({}, {}) has nowhere to go", toast.QuestKey, EnumName(toast.NpcKey)));
    _navigator->NavigateAsync(*destination, _navigator->Level(), _travelTransition).Forget();
}
