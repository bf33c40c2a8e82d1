#pragma once

// How an agent moves.
struct WalkSettings {
    float Radius = 0.45f;
    float Speed = 1.6f;
    float Acceleration = 6;
    float AngularSpeed = 420;       // degrees a second
    float StoppingDistance = 0.1f;  // a destination this near is reached
    int AvoidancePriority = 50;     // of two who touch, the one with the higher number gives way
};
