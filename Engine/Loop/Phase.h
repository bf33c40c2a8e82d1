#pragma once

// The parts of one frame, in their order.
enum class Phase {
    Input,   // the snapshot of what the learner does; then whatever was posted to the main thread
    Events,  // pointer events of the interface
    BeforeUpdate,
    Start,
    Tick,
    Update,
    Fixed,       // once for each Clocks::FixedStep of game time: several times in a long frame, not at all in a short one
    Navigation,  // agents move
    Tweens,
    Routines,  // next frame, delays, conditions
    Animation,
    BeforeLateUpdate,
    LateUpdate,
    AfterLateUpdate,
    Interface,
    Draw,
    EndOfFrame,
};
inline constexpr int PhaseCount = static_cast<int>(Phase::EndOfFrame) + 1;
