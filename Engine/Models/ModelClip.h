// An animation of a model file. Its tracks find their nodes by name, so one clip serves every body with those nodes.
#pragma once
#include "Maths/Vector.h"

#include <memory>
#include <string>
#include <vector>

class Assets;
class Transform;

struct ModelClip {
    enum class Channel { Position, Rotation, Scale };

    struct Track {
        std::string Node;
        Channel Moves = Channel::Position;
        bool IsStepped = false;       // each key holds until the next one
        std::vector<float> Times;     // rising, at least one
        std::vector<Vector4> Values;  // one for each time; a rotation is x, y, z, w

        // Before the first key and after the last one their values hold.
        Vector4 At(float time) const;
        // A weight below 1 keeps the rest of the node's present value. A stepped track has nothing in between, and takes over
        // halfway.
        void Apply(float time, Transform& node, float weight = 1) const;
    };

    // The path is that of the model and the clip's name: "Models/Clips.glb#Walk".
    static std::shared_ptr<ModelClip> Load(Assets& assets, const std::string& path);

    std::string Name;
    float Length = 0;
    std::vector<Track> Tracks;
};
