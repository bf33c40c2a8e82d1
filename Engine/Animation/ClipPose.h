// A clip bound to an object: poses it as it is at some time of the clip.
#pragma once
#include "Animation/AnimationClip.h"
#include "Tasks/Living.h"

#include <functional>
#include <memory>
#include <optional>
#include <vector>

class SceneObject;

class ClipPose {
public:
    // What the clip names and the object lacks is reported once and stays still. A motion serves bodies of
    // all kinds, so its nodes may be missing.
    ClipPose(std::shared_ptr<const AnimationClip> clip, SceneObject& object);

    const std::shared_ptr<const AnimationClip>& Clip() const { return _clip; }
    void Apply(float time) { Blend(time, 1, *this); }
    // Moves the object a part of the way from the pose that was applied just before to this one.
    void Blend(float time, float weight, const ClipPose& applied);

private:
    std::optional<float> LastValueOf(const AnimationClip::Track& track) const;

    std::shared_ptr<const AnimationClip> _clip;
    std::vector<std::function<void(float)>> _setters;  // one for each track
    std::vector<float> _lastValues;                    // one for each track: components can be set, but not read
    std::vector<Ref<SceneObject>> _nodes;              // one for each track of the motion
};
