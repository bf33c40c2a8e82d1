/*
 * Drives the motions of board decorations with tweens and combines several of them into a
 * celebration. The motions built on AbstractBoardTweenAnimation begin a run, give Start a setter,
 * and write the final value outright in OnEnd. The pulse instead keeps one endless tween that it
 * moves and stops by hand. The celebration measures its sparkles once in OnCreated, launches their
 * flights in Play, and holds their handles and that of the flash so that cancelling or completing
 * it reaches them too.
 */
#include "Animation/DecorationAnimations.h"

#include "Board/BoardArrowView.h"
#include "Common/Errors.h"
#include "Display/SpriteRenderer.h"
#include "Items/BoardDecoration.h"
#include "Maths/Numbers.h"
#include "Runtime/Engine.h"
#include "Tweens/Tweens.h"
#include "Vecta/CaptureFeedbackVectaController.h"

namespace {

// An item without a renderer counts as opaque, and SetAlpha leaves it alone.
float AlphaOf(const AbstractBoardItem& item) {
    const auto* renderer = item.Renderer();
    return renderer ? renderer->GetColor().A : 1;
}

void SetAlpha(const AbstractBoardItem& item, float alpha) {
    if (auto* renderer = item.Renderer()) renderer->SetColor(WithAlpha(renderer->GetColor(), alpha));
}

}  // namespace

BoardAnimationHandle DecorationArrowDrawAnimation::Play(const BoardAnimationContext& context) {
    const auto run = Begin(context);
    Start(0.0f, 1.0f, _duration, [this](float progress) { _view->SetProgress(progress); }, Ease::OutQuad);
    return run;
}

void DecorationArrowDrawAnimation::OnEnd() { _view->SetProgress(1); }

BoardAnimationHandle DecorationFadeAnimation::Play(const BoardAnimationContext& context, float delay) {
    const auto run = Begin(context);
    // Begins at the present alpha, so an item that is already half faded goes on from there
    // instead of flashing back to full.
    Start(AlphaOf(Item()), 0.0f, _duration, [this](float alpha) { SetAlpha(Item(), alpha); }, Ease::OutQuad).SetDelay(delay);
    return run;
}

void DecorationFadeAnimation::OnEnd() { SetAlpha(Item(), 0); }

void DecorationPulseAnimation::OnCreated() {
    AbstractBoardItemAnimation::OnCreated();
    _motion = GetEngine()
                  .Get<Tweens>()
                  .Play(
                      *this, _minScale, _maxScale, _duration, [this](float scale) { SetScale(scale); }, Ease::InOutSine)
                  .SetLoops(-1, LoopKind::Yoyo);
    Park();
}

// Stops the tween but keeps it, so that Play can set the same one going again with position 0 and
// speed 1.
void DecorationPulseAnimation::Park() const {
    _motion.SetSpeed(0);
    _motion.SetPosition(-1);
}

void DecorationPulseAnimation::SetScale(float scale) const { GetTransform().SetLocalScale({Vector2(scale + _extraScale), 1}); }

BoardAnimationHandle DecorationPulseAnimation::Play(const BoardAnimationContext& context, float extraScale) {
    const auto run = Begin(context);
    // Must be stored before the tween moves, because SetScale reads it at each step.
    _extraScale = extraScale;
    _motion.SetPosition(0);
    _motion.SetSpeed(1);
    return run;
}

// A completed pulse rests at its smallest size, the extra included; a cancelled one is only
// parked.
void DecorationPulseAnimation::OnComplete() {
    Park();
    SetScale(_minScale);
}

BoardAnimationHandle DecorationSparkleFlightAnimation::Play(const BoardAnimationContext& context) {
    const Vector3 here = GetTransform().Position();
    // Start and end are the same place, so the item spins, shrinks and fades where it is.
    return Play(context, {here, here, GetTransform().LocalScale().x, ToEuler(GetTransform().Rotation()).z, AlphaOf(Item())});
}

BoardAnimationHandle DecorationSparkleFlightAnimation::Play(const BoardAnimationContext& context, const Flight& flight) {
    const auto run = Begin(context);
    _flight = flight;
    // Puts the item at the start of its flight now, without waiting for the tween's first step. It
    // reads _flight, which therefore has to be set first.
    ApplyProgress(0);
    Start(0.0f, 1.0f, _duration, [this](float progress) { ApplyProgress(progress); }, Ease::OutQuad);
    return run;
}

// With the defaults, progress 0.5 gives 0.725 of the size, a turn of -120 degrees and 0.75 of the
// alpha; progress 1 gives 0.45, -240 degrees and 0. Alpha falls with the square of progress, so
// the sparkle stays bright early on.
void DecorationSparkleFlightAnimation::ApplyProgress(float progress) {
    const float size = _flight.Size * (1 - _shrinkFalloff * progress);
    GetTransform().SetPosition(Mix(_flight.Start, _flight.End, Clamp01(progress)));
    GetTransform().SetRotation(Euler({0, 0, _flight.Rotation + _spinDegrees * progress}));
    GetTransform().SetLocalScale({size, size, 1});
    SetAlpha(Item(), (1 - progress * progress) * _flight.Alpha);
}

void DecorationSparkleFlightAnimation::OnEnd() { ApplyProgress(1); }

// Reads the authored layout before a flight has changed it, since flights overwrite position,
// scale, rotation and alpha. Later runs start from these stored values, not from where the last
// run left the sparkles.
void DecorationCelebrationAnimation::OnCreated() {
    AbstractBoardItemAnimation::OnCreated();
    for (const auto& sparkle : _sparkles) {
        const auto item = sparkle.Lock();
        if (!item) continue;
        const Transform& place = item->GetTransform();
        BurstSparkle& burst = _burst.emplace_back(sparkle, Vector2(place.LocalPosition()));
        burst.Flight = {.Size = place.LocalScale().x, .Rotation = ToEuler(place.LocalRotation()).z, .Alpha = AlphaOf(*item)};
    }
}

BoardAnimationHandle DecorationCelebrationAnimation::Play(const BoardAnimationContext& context) {
    _run = Begin(context);
    // Forgets the last run's tail, so that cancelling this run early can't touch it and PlayTail
    // works once more.
    _tailHandle = {};
    _tailPlayed = false;
    const Vector3 centre = GetTransform().Position();
    for (auto& sparkle : _burst) {
        const auto item = sparkle.Item.Lock();
        auto* animation = item ? item->GetAnimation<DecorationSparkleFlightAnimation>() : nullptr;
        if (!animation) throw InvalidOperation("A celebration sparkle requires a flight animation");
        sparkle.Flight.Start = centre;
        // A sparkle authored at (1, 0.5) under a celebration at (3, 2) lands at (4, 2.5).
        sparkle.Flight.End = centre + Vector3(sparkle.Travel, 0);
        sparkle.Handle = animation->Play({*item, context.Square}, sparkle.Flight);
    }
    return _run;
}

void DecorationCelebrationAnimation::OnSceneMessage(std::string_view method, const std::string&) {
    if (method == "PlayTail") PlayTail();
}

void DecorationCelebrationAnimation::PlayTail() {
    // A message that comes twice, or after the run has ended, must not start a second fade and a
    // second Resolve.
    if (!IsRunning() || _tailPlayed) return;
    _tailPlayed = true;
    _tailHandle = _flashFade->Play(Context(), _flashHoldAfterLanding);
    Resolve(_run).Forget();
}

// Takes the run by value: _run may belong to a newer Play by the time the waits are over, and that
// one must not be finished from here. The flights are already under way together, so awaiting them
// in turn lasts only as long as the slowest.
Task<> DecorationCelebrationAnimation::Resolve(BoardAnimationHandle run) {
    co_await _tailHandle;
    for (std::size_t i = 0; i < _burst.size(); ++i) co_await _burst[i].Handle;
    if (run.IsActive()) Finish();
}

void DecorationCelebrationAnimation::OnCancel() {
    _tailHandle.Cancel();
    for (const auto& sparkle : _burst) sparkle.Handle.Cancel();
}

void DecorationCelebrationAnimation::OnComplete() {
    for (const auto& sparkle : _burst) sparkle.Handle.Complete();
    // If the clip's message hasn't come yet, the fade is started without its hold, just so that it
    // can be completed and leave the flash invisible.
    if (!_tailPlayed) _tailHandle = _flashFade->Play(Context());
    _tailHandle.Complete();
}

BoardAnimationHandle CaptureFeedbackVectaAnimation::Play(const BoardAnimationContext& context) {
    // The widget is optional, and the returned handle follows the clip alone.
    if (const auto vecta = _vecta.Lock()) vecta->PlayBurst();
    return BoardItemClipAnimation::Play(context);
}
