/*
 * Starts and ends the runs of an animation and tells those who wait for them. Begin cancels the
 * run in progress, raises the version and hands out a handle with that number, so a handle to an
 * older run no longer matches and can't stop the newer one. Cancel, Complete and the natural end
 * of a clip all lead to Finish, which takes the run off its items, settles the awaited task and
 * then raises the callbacks. The subclasses for one and for several items keep the context and
 * decide where a run is registered.
 */
#include "Animation/AbstractBoardAnimation.h"

#include "Animation/BoardAnimationClipPlayer.h"
#include "Common/Errors.h"
#include "Items/AbstractBoardItem.h"
#include "Items/ChessBoardItemFactory.h"

namespace {

Task<AnimationRunResult> AlreadyEnded(AnimationRunResult result) {
    Completion<AnimationRunResult> completion;
    completion.Complete(result);
    return completion.Result();
}

}  // namespace

BoardAnimationContext::BoardAnimationContext(AbstractBoardItem& item, BoardSquare square, BoardSquare from)
    : Item(item), Factory(item.Factory()), Square(square), From(from) {}

BoardMultiAnimationContext::BoardMultiAnimationContext(std::initializer_list<BoardAnimationParticipant> participants)
    : Participants(participants) {
    // Without participants, or with an empty first one, Factory stays empty, so users have to
    // check it.
    if (!Participants.empty() && Participants[0].Item) Factory = Participants[0].Item->Factory();
}

BoardAnimationHandle::BoardAnimationHandle(AbstractBoardAnimation& animation, int version)
    : _animation(animation), _version(version) {}

bool BoardAnimationHandle::IsActive() const {
    const auto animation = _animation.Lock();
    return animation && animation->IsRunningVersion(_version);
}

void BoardAnimationHandle::Cancel() const {
    if (IsActive()) _animation->Cancel();
}

void BoardAnimationHandle::Complete() const {
    if (IsActive()) _animation->Complete();
}

Subscription BoardAnimationHandle::OnComplete(const Living& owner, std::function<void()> callback) const {
    const auto animation = _animation.Lock();
    if (animation) return animation->AddCompletionCallback(_version, owner, std::move(callback));
    // The animation has gone, so its run has too. The callback runs before this method returns,
    // and the caller gets an empty subscription.
    callback();
    return {};
}

Task<AnimationRunResult> BoardAnimationHandle::Ended() const {
    const auto animation = _animation.Lock();
    return animation ? animation->GetAwaitTask(_version) : AlreadyEnded(AnimationRunResult::Completed);
}

void AbstractBoardAnimation::Cancel() {
    if (!_isRunning) return;
    OnCancel();
    Finish(AnimationRunResult::Cancelled);
}

void AbstractBoardAnimation::Complete() {
    if (!_isRunning) return;
    OnComplete();
    Finish(AnimationRunResult::Completed);
}

BoardAnimationHandle AbstractBoardAnimation::Begin() {
    // Has to come before the version is raised, so that the old run ends under its own number and
    // its waiters hear Cancelled.
    Cancel();
    ++_version;
    _isRunning = true;
    RegisterRun();
    return {*this, _version};
}

// Everything is put away before anybody hears of the end, since a callback may play this animation again.
void AbstractBoardAnimation::Finish(AnimationRunResult result) {
    if (!_isRunning) return;
    _isRunning = false;
    _lastResult = result;
    UnregisterRun();
    const auto completed = std::exchange(_completed, nullptr);
    auto awaited = std::exchange(_awaited, std::nullopt);
    if (awaited) awaited->Complete(result);
    if (completed) completed->Raise();
}

Subscription AbstractBoardAnimation::AddCompletionCallback(int version, const Living& owner, std::function<void()> callback) {
    if (!IsRunningVersion(version)) {
        callback();
        return {};
    }
    if (!_completed) _completed = std::make_shared<Event<>>();
    return _completed->Subscribe(owner, std::move(callback));
}

Task<AnimationRunResult> AbstractBoardAnimation::GetAwaitTask(int version) {
    // Only the latest run's result is kept. Asked for run 3 while _version is 4, this says
    // Completed even if Begin cancelled run 3; a task taken while run 3 was still going gets
    // Cancelled.
    if (version != _version) return AlreadyEnded(AnimationRunResult::Completed);
    if (!_isRunning) return AlreadyEnded(_lastResult);
    // Made on the first request and shared by later ones, so a run that nobody awaits needs no
    // completion.
    if (!_awaited) _awaited.emplace();
    return _awaited->Result();
}

void AbstractBoardAnimation::PlayClip(const Asset<AnimationClip>& clip, const BoardAnimationContext& context) {
    auto player = _clipPlayer.Lock();
    if (!player) {
        SceneObject* animator = ClipAnimator();
        // A subclass that plays clips must have an animator, either the serialised one or its own
        // override of ClipAnimator.
        if (!animator) throw InvalidOperation("Clip animations require an animator");
        _clipPlayer = BoardAnimationClipPlayer::GetOrAdd(*animator);
        player = _clipPlayer.Lock();
    }
    // A clip that plays to its end goes straight to Finish with Completed; OnComplete isn't
    // called, as there is nothing left to jump over.
    player->Play(clip.Share(), context, [this] { Finish(); });
}

void AbstractBoardAnimation::StopClip() {
    if (const auto player = _clipPlayer.Lock()) player->Stop();
}

void AbstractBoardAnimation::CompleteClip() {
    if (const auto player = _clipPlayer.Lock()) player->JumpToEnd();
}

void AbstractBoardItemAnimation::OnCreated() {
    if (!_item) _item = Object().Find<AbstractBoardItem>();
}

BoardAnimationHandle AbstractBoardItemAnimation::Begin(const BoardAnimationContext& context) {
    Cancel();
    _context = context;
    return AbstractBoardAnimation::Begin();
}

void AbstractBoardItemAnimation::RegisterRun() { Item().RegisterRunningAnimation(*this); }

void AbstractBoardItemAnimation::UnregisterRun() {
    // The item may have gone by the time a run ends, so it is locked here, whereas RegisterRun
    // needs it to exist.
    if (const auto item = _item.Lock()) item->UnregisterRunningAnimation(*this);
}

BoardAnimationHandle AbstractBoardMultiItemAnimation::Begin(const BoardMultiAnimationContext& context) {
    // The old run must end while _context still lists its participants, because UnregisterRun
    // walks that list. With the new list in place, items of the old run would stay registered. The
    // Cancel in the base Begin then finds nothing running.
    Cancel();
    _context = context;
    return AbstractBoardAnimation::Begin();
}

void AbstractBoardMultiItemAnimation::RegisterRun() {
    for (const auto& participant : _context.Participants)
        if (const auto item = participant.Item.Lock()) item->RegisterRunningAnimation(*this);
}

void AbstractBoardMultiItemAnimation::UnregisterRun() {
    for (const auto& participant : _context.Participants)
        if (const auto item = participant.Item.Lock()) item->UnregisterRunningAnimation(*this);
}
