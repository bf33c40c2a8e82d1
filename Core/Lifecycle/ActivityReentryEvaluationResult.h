#pragma once
#include <string>

// What becomes of a start of the activity that is already on screen.
struct ActivityReentryEvaluationResult {
    enum class Outcome {
        Reject,         // the host is told so
        FullReload,     // it goes and comes back
        HandleManually  // it has taken the new start itself
    };

    static ActivityReentryEvaluationResult Reject() { return {}; }

    Outcome Result = Outcome::Reject;
    std::string ContextMessage = "Automatically Rejected";  // for the log
};
