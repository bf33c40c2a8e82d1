#pragma once
#include "Interaction/IInteractionBehaviour.h"
#include "Props/IBoopReaction.h"
#include "Records/Members.h"
#include "Scene/Component.h"
#include "Tweens/Tween.h"

// Base of the reactions that move one object and leave it as it was. Playing again starts over, so nothing adds up.
class AbstractBoopMotion : public Component, public IInteractionBehaviour, public IBoopReaction {
public:
    void OnInteract() override { Play(); }
    void Play(float delay = 0) override;

protected:
    explicit AbstractBoopMotion(float duration) : _duration(duration) {}

    void OnCreated() override;
    void OnDisabled() override;

    // Shows the moment t, from 0 to 1, of the motion.
    virtual void Apply(Transform& target, float t) const = 0;
    virtual void Restore(Transform& target) const = 0;
    // The scale at which the object has that part of its height.
    Vector3 Squashed(float height) const;

    Vector3 _basePosition{0}, _baseScale{1};
    Quaternion _baseRotation = NoRotation;

private:
    Ref<SceneObject> _target;  // this object, if none is named
    float _duration;
    bool _preserveVolume = true;  // wider when squashed, narrower when stretched
    Tween _motion;

public:
    using Serialised = Members<AbstractBoopMotion, &AbstractBoopMotion::_target, &AbstractBoopMotion::_duration,
                               &AbstractBoopMotion::_preserveVolume>;
};
