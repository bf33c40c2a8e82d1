// A keyframed animation: curves for the values of an object and what is below it, and calls at certain times.
#pragma once
#include "Assets/Asset.h"
#include "Maths/Curve.h"
#include "Models/ModelClip.h"

#include <string>
#include <vector>

struct AnimationClip {
    // "position.x", "rotation.z" (degrees), "scale" (all axes) or "scale.y"; anything else is asked of the object's components.
    struct Track {
        std::string Path;  // of the object below the animated one; empty is itself
        std::string Property;
        Curve Values;
    };
    // Reaches the components of the animated object as a scene message.
    struct Call {
        float Time = 0;
        std::string Method;
        std::string Text;
    };

    static std::shared_ptr<AnimationClip> Load(Assets& assets, const std::string& path);

    float Duration() const { return Length == 0 && Motion ? Motion->Length : Length; }

    float Length = 0;  // that of the motion, if the file gives none
    bool Loops = false;
    std::vector<Track> Tracks;
    std::vector<Call> Calls;
    Asset<ModelClip> Motion;  // an animation of a model file: "Models/Clips.glb#Walk"
};
