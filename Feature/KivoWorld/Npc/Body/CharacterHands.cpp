/*
 * Runs hand-overs as a chain of tasks. Each waits for the one before it and for empty hands,
 * starts the animation and the picture, and ends when the animator reports empty hands again. Two
 * cancellations steer them: _hurry only cuts short the hold of the latest one, while _use is
 * restarted when the driver is interrupted and ends them all.
 */
#include "Npc/Body/CharacterHands.h"

#include "Loop/Waits.h"
#include "Npc/Body/CharacterAnimationDriver.h"
#include "Npc/Body/HeldItemDisplay.h"
#include "Tasks/Quietly.h"
#include "Tasks/WhenAll.h"

CharacterHands::CharacterHands(Ref<CharacterAnimationDriver> driver, Ref<HeldItemDisplay> display, HoldCloseUp holdCloseUp)
    : _driver(std::move(driver)), _display(std::move(display)), _holdCloseUp(std::move(holdCloseUp)) {
    _driver->Interrupted.Subscribe(*this, [this] {
        _use.Restart();
        _latest.reset();
    });
}

void CharacterHands::Receive(std::string itemKey, OwnedItemVariant::DescriptorMap descriptors) {
    // Must come before _hurry is replaced, since the earlier hand-over listens to the old source.
    Finish();
    if (_display) _holdCloseUp(_display->HoldPauseSeconds() + _display->PutAwayAnimationSeconds());
    _hurry = CancelSource();
    _latest = ReceiveAsync(std::move(itemKey), std::move(descriptors), _latest, _hurry);
}

void CharacterHands::Give(std::string itemKey, OwnedItemVariant::DescriptorMap descriptors) {
    Finish();
    _hurry = CancelSource();
    _latest = GiveAsync(std::move(itemKey), std::move(descriptors), _latest, _hurry);
}

void CharacterHands::Finish() {
    // A hand-over that was already hurried isn't hurried again, so the close-up isn't asked for
    // twice.
    if (!_latest || _latest->IsDone() || _hurry.IsCancelled()) return;
    if (_display) _holdCloseUp(_display->PutAwayAnimationSeconds());
    _hurry.Cancel();
}

Task<> CharacterHands::ReceiveAsync(std::string itemKey, OwnedItemVariant::DescriptorMap descriptors,
                                    std::optional<Task<>> before, CancelToken hurry) {
    // Taken before the first wait: after an interrupt _use gives out a fresh token, and this task
    // would miss that it was ended.
    const CancelToken token = _use;
    if (before) co_await WaitForTurn(std::move(before));
    token.ThrowIfCancelled();

    _driver->ReceiveItem();
    if (_display) _display->ShowAsync(itemKey, descriptors, token).Forget();
    co_await WaitUntil([this] { return _driver->GetHeldItemPhase() == HeldItemPhase::Holding; }, token);
    // Either token ends the pause quietly. The check that follows tells them apart: a hurry goes
    // on to put the item away, an interrupt throws.
    if (_display && !hurry.IsCancelled()) co_await Quietly(Delay(_display->HoldPauseSeconds(), CancelSource({token, hurry})));
    token.ThrowIfCancelled();
    _driver->PutAwayItem();
    co_await WaitForFreeHands();
}

Task<> CharacterHands::GiveAsync(std::string itemKey, OwnedItemVariant::DescriptorMap descriptors, std::optional<Task<>> before,
                                 CancelToken hurry) {
    const CancelToken token = _use;
    if (before) co_await WaitForTurn(std::move(before));
    token.ThrowIfCancelled();
    if (hurry.IsCancelled()) co_return;  // taken, or forgotten, before it could be held out

    _driver->GiveItem();
    if (_display) _display->ShowAsync(itemKey, descriptors, token).Forget();
    co_await UntilCancelled(CancelSource({token, hurry}));
    token.ThrowIfCancelled();
    _driver->ReleaseGiveHold();
    co_await WaitForFreeHands();
}

Task<> CharacterHands::WaitForTurn(std::optional<Task<>> before) {
    const CancelToken token = _use;
    // However the earlier one ended, its turn is over.
    co_await Quietly(before->Until(token));
    co_await WaitForFreeHands();
}

Task<> CharacterHands::WaitForFreeHands() {
    const CancelToken token = _use;
    co_await WaitUntil([this] { return _driver->GetHeldItemPhase() == HeldItemPhase::None; }, token);
}
