#pragma once
#include "Maths/Bounds.h"

#include <optional>

class SceneObject;

// Fades away the scenery that stands between a close-up camera and its subject, that would look like a giant before it, or that
// the view would fly through on its way there. A fade ends with the camera's move, and takes at least minSeconds.
class ICameraOccluderFader {
public:
    virtual ~ICameraOccluderFader() = default;
    // What was faded for an earlier subject comes back.
    virtual void FadeOut(SceneObject& subject, const Vector3& cameraPosition, const Bounds& subjectBounds, float minSeconds) = 0;
    // Does nothing once another subject has taken over.
    virtual void FadeIn(SceneObject& subject, float minSeconds) = 0;
    // From now on, FadeOut also fades what stands in this space.
    virtual void KeepClear(std::optional<Bounds> space) = 0;
};
