#pragma once

// How a script marks a spoken exchange.
struct SpeakingTags {
    static constexpr const char* SpeakingExercise = "speaking_exercise";
    static constexpr const char* FallbackOption = "fail";  // taken when the conclusion matches no other option
    // Scripts may carry these headers; the world doesn't read them.
    static constexpr const char* MaxTurnsHeader = "max_turns";
    static constexpr const char* InstructionsHeader = "instructions";
};
