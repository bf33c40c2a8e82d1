/*
 * Records the rest pose of each prop at creation, then runs coroutines that pose the props
 * relative to it. PlayAsync runs the reveal and the glow side by side. With heroes the reveal has
 * three phases, lift, hang and drop, each waiting for the one before; without them each prop runs
 * its own sequence after a staggered delay. However a play ends, its guard cancels what is left
 * and puts the targets back at rest.
 */
#include "Unlocks/Buildings/StaggeredPropDrop.h"

#include "Loop/Waits.h"
#include "Maths/IListExtensions.h"
#include "Maths/Numbers.h"
#include "Tasks/Finally.h"
#include "Tasks/WhenAll.h"
#include "Unlocks/Buildings/RevealSteps.h"
#include "Unlocks/UnlockGlowTarget.h"

#include <algorithm>
#include <numbers>

namespace {

// The diagonal of the box around all its renderers.
float ExtentOf(const SceneObject& object) {
    // Empty until the first renderer, so the box isn't stretched to the world's origin. Without
    // renderers the extent is 0.
    std::optional<Bounds> all;
    for (const auto* renderer : object.FindAllBelow<Renderer>()) {
        if (!all) all = renderer->WorldBounds();
        all->Enclose(renderer->WorldBounds());
    }
    return all ? Length(all->Size()) : 0;
}

}  // namespace

// Offset and factor count from the rest pose, not the present one, so repeated calls don't add up.
// A factor of 0 hides the prop.
void StaggeredPropDrop::Prop::Pose(const Vector3& offset, const Vector3& scaleFactor) const {
    if (!Object) return;
    Object->GetTransform().SetLocalPosition(RestPosition + offset);
    Object->GetTransform().SetLocalScale(RestScale * scaleFactor);
}

void StaggeredPropDrop::Prop::Roll(float degrees) const {
    if (Object) Object->GetTransform().SetLocalRotation(RestRotation * AngleAxis(degrees, Axis::Forward));
}

void StaggeredPropDrop::OnCreated() {
    // Listed props come before the container's children, and StaggerOrder::ChildIndex keeps this
    // order.
    for (const auto& prop : _props) TryAddTarget(prop);
    const SceneObject* root = _container ? &*_container : Object().Child("UnlockedProps");
    if (_autoCollectChildren && root)
        for (SceneObject* child : root->Children()) TryAddTarget(child);
    if (_autoDetectHero && std::ranges::none_of(_targets, &Prop::IsHero)) MakeLargestTheHero();
}

void StaggeredPropDrop::TryAddTarget(const Ref<SceneObject>& object) {
    // A prop that is both listed and a child is taken once, or two tasks would pose it at the same
    // time.
    if (!object || std::ranges::count(_exclude, object) || std::ranges::count(_targets, object, &Prop::Object)) return;
    const Transform& place = object->GetTransform();
    Prop prop{object, place.LocalPosition(), place.LocalScale(), place.LocalRotation()};
    prop.DropHeight = _dropHeight;
    prop.LiftHeight = _heroLiftHeight;
    if (const auto* member = object->Find<UnlockRevealMember>()) {
        prop.IsHero = member->Role == MemberRole::Hero;
        prop.Motion = member->Motion;
        prop.DelayOffset = member->DelayOffset;
        prop.PivotOffset = member->ScalePivotOffset;
        // An override of 5 makes both heights 5, while 0 or the default of -1 keeps the
        // component's settings.
        if (member->TravelDistanceOverride > 0) prop.DropHeight = prop.LiftHeight = member->TravelDistanceOverride;
    }
    // A prop with the motion None is no target, so it is neither hidden nor moved.
    if (prop.Motion != RevealMotion::None) _targets.push_back(prop);
}

void StaggeredPropDrop::MakeLargestTheHero() {
    const auto largest = std::ranges::max_element(_targets, {}, [](const Prop& prop) { return ExtentOf(*prop.Object); });
    // If even the largest has no extent, there is no hero and the plain wave plays.
    if (largest != _targets.end()) largest->IsHero = ExtentOf(*largest->Object) > 0;
}

void StaggeredPropDrop::Arm() {
    for (const Prop& prop : _targets) SetHiddenPose(prop);
}

void StaggeredPropDrop::SetHiddenPose(const Prop& prop) {
    prop.Pose(Axis::Up * (prop.Motion == RevealMotion::Drop ? prop.DropHeight : 0), Vector3(0));
}

void StaggeredPropDrop::SettleToRest() {
    for (const Prop& prop : _targets) {
        prop.Pose(Vector3(0), Vector3(1));
        prop.Roll(0);
    }
}

std::vector<StaggeredPropDrop::Prop> StaggeredPropDrop::PlayOrder() const {
    auto props = _targets;
    // Objects that are gone must leave first, since placeOf dereferences them.
    std::erase_if(props, [](const Prop& prop) { return !prop.Object; });
    const auto placeOf = [](const Prop& prop) { return prop.Object->GetTransform().Position(); };
    const auto sortByDistance = [&](const Vector3& origin, float sign) {
        // A sign of -1 turns the order round: distances 2 and 5 become -2 and -5, so 5 comes
        // first. Props equally far away keep their order.
        std::ranges::stable_sort(props, {}, [&](const Prop& prop) { return sign * Distance(placeOf(prop), origin); });
    };

    if (const auto heroCount = std::ranges::count_if(props, &Prop::IsHero)) {
        Vector3 sum(0);
        for (const Prop& prop : props)
            if (prop.IsHero) sum += placeOf(prop);
        // The wave starts at the mean position of the heroes, whatever _order says: heroes at x =
        // 0 and x = 4 give x = 2.
        sortByDistance(sum / float(heroCount), 1);
    } else if (_order == StaggerOrder::Random) {
        IListExtensions::Shuffle(props);
    } else if (_order != StaggerOrder::ChildIndex) {
        const Transform& origin = _orderOrigin ? _orderOrigin->GetTransform() : GetTransform();
        sortByDistance(origin.Position(), _order == StaggerOrder::NearToFar ? 1 : -1);
    }
    return props;
}

Task<> StaggeredPropDrop::PlayAsync(CancelToken token) {
    // A second call returns here, before it has a guard that would settle the running play.
    if (std::exchange(_isPlaying, true)) co_return;
    CancelSource play({token, Ended()});
    // Runs after success, failure and cancellation alike. Cancelling comes before settling, since
    // AnimateAsync writes nothing after it and so can't disturb the rest pose.
    const Finally end([&] {
        _isPlaying = false;
        play.Cancel();  // what is left of a drop that failed
        SettleToRest();
        _glowDriver.Apply(0);
    });
    std::vector parts{RevealAfterDelayAsync(play)};
    if (_glowTarget) parts.push_back(PlayGlowAsync(play));
    co_await WhenAll(std::move(parts));
    Completed.Raise();
}

Task<> StaggeredPropDrop::RevealAfterDelayAsync(CancelToken token) {
    std::vector<Prop> heroes, others;
    for (const Prop& prop : PlayOrder()) (prop.IsHero ? heroes : others).push_back(prop);
    co_await PauseAsync(_startDelay, token);
    co_await (heroes.empty() ? PlayNoHeroAsync(others, token) : PlayHeroChoreographyAsync(heroes, others, token));
}

Task<> StaggeredPropDrop::PlayNoHeroAsync(std::vector<Prop> props, CancelToken token) {
    std::vector<Task<>> wave;
    // With a step of 0.06 and an offset of 0.1, the third prop waits 0.06 * 2 + 0.1 = 0.22
    // seconds. A sum of 0 or less starts at once.
    for (float turn = 0; const Prop& prop : props)
        wave.push_back(AnimateMemberAsync(prop, _staggerStep * turn++ + prop.DelayOffset, token));
    co_await WhenAll(std::move(wave));
    HeroLanded.Raise();
}

Task<> StaggeredPropDrop::AnimateMemberAsync(Prop prop, float delay, CancelToken token) {
    // Hidden before the pause, so a prop doesn't stand at rest while it waits, even without Arm.
    SetHiddenPose(prop);
    co_await PauseAsync(delay, token);
    if (prop.Motion == RevealMotion::RiseAndLand) {
        co_await LiftAsync(prop, token);
        // The hang is simply the delay before the drop.
        co_await DropAsync(prop, prop.LiftHeight, _heroHangDuration, token);
    } else if (prop.Motion == RevealMotion::ScaleOnly) {
        co_await PopAsync(prop, 0, 0, token);
        co_await SquashAsync(prop, token);
    } else {
        co_await PopAsync(prop, prop.DropHeight, 0, token);
        co_await DropAsync(prop, prop.DropHeight, 0, token);
    }
}

Task<> StaggeredPropDrop::PlayHeroChoreographyAsync(std::vector<Prop> heroes, std::vector<Prop> others, CancelToken token) {
    std::vector<Task<>> lift, hang, drop;
    for (const Prop& hero : heroes) lift.push_back(LiftAsync(hero, token));
    co_await WhenAll(std::move(lift));

    // The time until the last pop ends: five others with a step of 0.06 and a pop of 0.18 need
    // 0.06 * 4 + 0.18 = 0.42 seconds, which outlasts a hang of 0.3. Delay offsets aren't counted,
    // but the WhenAll below still waits for a late pop.
    const float popSpan = others.empty() ? 0 : _staggerStep * float(others.size() - 1) + _popDuration;
    for (const Prop& hero : heroes) hang.push_back(WobbleAsync(hero, std::max(popSpan, _heroHangDuration), token));
    for (float turn = 0; const Prop& prop : others)
        hang.push_back(PopAsync(prop, prop.DropHeight, _staggerStep * turn++ + prop.DelayOffset, token));
    co_await WhenAll(std::move(hang));

    drop.push_back(DropHeroesAsync(heroes, token));
    // Turns start at 1 because the heroes fall at turn 0, so the first of the others follows one
    // step behind them.
    for (float turn = 1; const Prop& prop : others)
        drop.push_back(DropAsync(prop, prop.DropHeight, _staggerStep * turn++ + prop.DelayOffset, token));
    co_await WhenAll(std::move(drop));
}

Task<> StaggeredPropDrop::DropHeroesAsync(std::vector<Prop> heroes, CancelToken token) {
    std::vector<Task<>> drops;
    for (const Prop& hero : heroes) drops.push_back(DropAsync(hero, hero.LiftHeight, 0, token));
    co_await WhenAll(std::move(drops));
    // DropAsync includes the squash, so this comes after the last hero's squash, while others may
    // still be falling.
    HeroLanded.Raise();
}

Task<> StaggeredPropDrop::PlayGlowAsync(CancelToken token) {
    co_await PauseAsync(_glowStartDelay, token);
    _glowDriver.SetTarget(_glowTarget.Lock().get());
    co_await AnimateAsync(*this, _glowDuration, Ease::Linear, [this](float t) { _glowDriver.Apply(_glowCurve.At(t)); }, token);
    // The curve need not end at 0, so the glow is taken away explicitly.
    _glowDriver.Apply(0);
}

Task<> StaggeredPropDrop::LiftAsync(Prop prop, CancelToken token) {
    const auto rise = [prop](float t) {
        // Height and scale have an ease each, which is why the tween itself is linear. OutBack
        // takes the scale past 1 before it settles.
        prop.Pose(Axis::Up * prop.LiftHeight * Eased(Ease::OutCubic, t), Vector3(Eased(Ease::OutBack, t)));
    };
    rise(0);
    co_await AnimateAsync(*this, _heroLiftDuration, Ease::Linear, rise, token);
}

Task<> StaggeredPropDrop::WobbleAsync(Prop prop, float seconds, CancelToken token) {
    // Without a wobble the time must still pass, as the heroes hang through it.
    if (seconds <= 0 || _heroWobbleAngle <= 0 || _heroWobbleCycles <= 0) co_return co_await PauseAsync(seconds, token);
    const auto wobble = [this, prop](float p) {
        prop.Roll(_heroWobbleAngle * std::sin(2 * std::numbers::pi_v<float> * _heroWobbleCycles * p));
    };
    co_await AnimateAsync(*this, seconds, Ease::Linear, wobble, token);
    // The cycles need not be whole: 0.75 of them end at sin(1.5 pi) = -1, the full angle, so the
    // roll is undone here.
    prop.Roll(0);
}

Task<> StaggeredPropDrop::PopAsync(Prop prop, float height, float delay, CancelToken token) {
    prop.Pose(Axis::Up * height, Vector3(0));
    co_await PauseAsync(delay, token);
    // The shift shrinks as the scale grows, which keeps the pivot in place: at s = 0.25 three
    // quarters of PivotOffset remain, and at 1 none.
    const auto grow = [prop, height](float s) { prop.Pose(Axis::Up * height + prop.PivotOffset * (1 - s), Vector3(s)); };
    co_await AnimateAsync(*this, _popDuration, Ease::OutBack, grow, token);
}

Task<> StaggeredPropDrop::DropAsync(Prop prop, float height, float delay, CancelToken token) {
    co_await PauseAsync(delay, token);
    const auto fall = [prop, height](float t) { prop.Pose(Axis::Up * height * (1 - t), Vector3(1)); };
    // InQuad gathers speed like a fall: at half the time t is 0.25, so a height of 3 still has
    // 2.25 to go.
    co_await AnimateAsync(*this, _fallDuration, Ease::InQuad, fall, token);
    co_await SquashAsync(prop, token);
}

Task<> StaggeredPropDrop::SquashAsync(Prop prop, CancelToken token) {
    const auto recover = [this, prop](float k) {
        // Starts flattest: an amount of 0.12 gives 1.12 in width and 0.88 in height. OutBack
        // passes 1, and the clamp keeps that from stretching the prop upwards.
        const float amount = _squashAmount * (1 - Clamp01(k));
        prop.Pose(Vector3(0), {1 + amount, 1 - amount, 1 + amount});
    };
    co_await AnimateAsync(*this, _squashDuration, Ease::OutBack, recover, token);
}
