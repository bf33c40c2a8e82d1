// What a navigation mesh is built from.
#pragma once
#include "Maths/Vector.h"

#include <vector>

struct NavMeshSettings {
    float AgentRadius = 0.45f;  // the mesh keeps this far from obstacles and edges
    float AgentHeight = 1.8f;   // what hangs higher is no obstacle
    float StepHeight = 0.08f;   // nor is what lies lower
    float CellSize = 0.15f;
};

struct NavMeshShape {
    // An upright prism.
    struct Obstacle {
        std::vector<Vector3> Outline;  // convex; its heights don't count
        float Bottom = 0, Top = 0;
    };

    std::vector<Vector3> Ground;  // three corners for each triangle
    std::vector<Obstacle> Obstacles;
};
