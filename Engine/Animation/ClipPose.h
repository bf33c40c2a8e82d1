// A clip bound to an object: poses it as it is at some time of the clip.
#pragma once
#include "Animation/AnimationClip.h"
#include "Tasks/CancelToken.h"
#include "Tasks/Living.h"

#include <functional>
#include <memory>
#include <vector>

class SceneObject;

class ClipPose {
public:
    ClipPose() = default;
    // What the clip names and the object lacks is reported once and stays still. A motion serves bodies of
    // all kinds, so its nodes may be missing.
    ClipPose(std::shared_ptr<const AnimationClip> clip, SceneObject& object);

    const std::shared_ptr<const AnimationClip>& Clip() const { return _clip; }
    void Apply(float time) const;
    // Makes the clip's calls in a stretch of time, its end included. One of them may cancel the rest.
    void MakeCalls(SceneObject& object, float from, float to, const CancelToken& until) const;

private:
    std::shared_ptr<const AnimationClip> _clip;
    std::vector<std::function<void(float)>> _setters;  // one for each track
    std::vector<Ref<SceneObject>> _nodes;              // one for each track of the motion
};
