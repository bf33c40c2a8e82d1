#pragma once
#include "Messaging/Event.h"
#include "Tasks/Task.h"
#include "Unlocks/Buildings/UnlockRevealMember.h"
#include "Unlocks/Glow/UnlockGlowDriver.h"
#include "Unlocks/Glow/UnlockGlowTrack.h"

enum class StaggerOrder { ChildIndex, Random, NearToFar, FarToNear };

// Reveals a building's props in a wave: each pops up in the air, falls into place and squashes. Heroes spring up from the
// ground first and hang there while the others appear; then everything drops. All end as they stood when this was created.
class StaggeredPropDrop final : public Component {
public:
    // Hides every prop until its turn.
    void Arm();
    // Does nothing while it plays. Cancelling puts every prop at rest.
    Task<> PlayAsync(CancelToken token);

    Event<> HeroLanded;  // without heroes: all props have landed
    Event<> Completed;   // the glow is over too

protected:
    void OnCreated() override;

private:
    struct Prop {
        Ref<SceneObject> Object;
        Vector3 RestPosition, RestScale;
        Quaternion RestRotation;
        bool IsHero = false;
        RevealMotion Motion = RevealMotion::Drop;
        float DelayOffset = 0;
        float DropHeight = 0, LiftHeight = 0;
        Vector3 PivotOffset{0};

        // Both do nothing once the object is gone.
        void Pose(const Vector3& offset, const Vector3& scaleFactor) const;
        void Roll(float degrees) const;
    };

    void TryAddTarget(const Ref<SceneObject>& object);
    void MakeLargestTheHero();
    static void SetHiddenPose(const Prop& prop);
    void SettleToRest();
    std::vector<Prop> PlayOrder() const;

    Task<> RevealAfterDelayAsync(CancelToken token);
    Task<> PlayNoHeroAsync(std::vector<Prop> props, CancelToken token);
    Task<> AnimateMemberAsync(Prop prop, float delay, CancelToken token);
    Task<> PlayHeroChoreographyAsync(std::vector<Prop> heroes, std::vector<Prop> others, CancelToken token);
    Task<> DropHeroesAsync(std::vector<Prop> heroes, CancelToken token);
    Task<> PlayGlowAsync(CancelToken token);

    Task<> LiftAsync(Prop prop, CancelToken token);
    Task<> WobbleAsync(Prop prop, float seconds, CancelToken token);
    Task<> PopAsync(Prop prop, float height, float delay, CancelToken token);
    Task<> DropAsync(Prop prop, float height, float delay, CancelToken token);
    Task<> SquashAsync(Prop prop, CancelToken token);

    Ref<SceneObject> _container;  // the child "UnlockedProps" otherwise
    bool _autoCollectChildren = true;
    std::vector<Ref<SceneObject>> _props, _exclude;
    float _dropHeight = 3, _popDuration = 0.18f, _fallDuration = 0.22f;
    float _heroLiftHeight = 3, _heroLiftDuration = 0.4f;
    float _heroHangDuration = 0.3f;  // at least
    float _heroWobbleAngle = 1, _heroWobbleCycles = 0.75f;
    bool _autoDetectHero = false;  // without one, the largest prop is the hero
    float _squashDuration = 0.12f, _squashAmount = 0.12f;
    Ref<UnlockGlowTarget> _glowTarget;
    float _glowDuration = 1.5f, _glowStartDelay = 0;
    Curve _glowCurve = DefaultGlowCurve();
    float _staggerStep = 0.06f;
    StaggerOrder _order = StaggerOrder::NearToFar;  // with heroes, the wave spreads from them
    Ref<SceneObject> _orderOrigin;                  // its own object otherwise
    float _startDelay = 0.5f;
    bool _playOnStart = false;  // files may say it; nothing plays by itself

    std::vector<Prop> _targets;
    bool _isPlaying = false;
    UnlockGlowDriver _glowDriver;

    using Self = StaggeredPropDrop;

public:
    using Serialised = Members<Self, &Self::_container, &Self::_autoCollectChildren, &Self::_props, &Self::_exclude,
                               &Self::_dropHeight, &Self::_popDuration, &Self::_fallDuration, &Self::_heroLiftHeight,
                               &Self::_heroLiftDuration, &Self::_heroHangDuration, &Self::_heroWobbleAngle,
                               &Self::_heroWobbleCycles, &Self::_autoDetectHero, &Self::_squashDuration, &Self::_squashAmount,
                               &Self::_glowTarget, &Self::_glowDuration, &Self::_glowStartDelay, &Self::_glowCurve,
                               &Self::_staggerStep, &Self::_order, &Self::_orderOrigin, &Self::_startDelay, &Self::_playOnStart>;
};
