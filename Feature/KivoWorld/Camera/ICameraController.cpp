/*
 * Builds giving back, timing and waiting on the controller's virtual methods.
 */
#include "Camera/ICameraController.h"

#include "Loop/Waits.h"

void ICameraController::GiveBack(const ViewUse& use) {
    if (use.Lasts()) ResetToDefault();
}

float ICameraController::MoveSecondsRemaining(float minSeconds, float elapsed) const {
    // With 0.5 s of the move left, a minimum of 1 and 0.2 elapsed, this is 0.8.
    return std::max(TransitionSecondsRemaining(), minSeconds - elapsed);
}

Task<> ICameraController::WaitForBlendAsync(ViewUse use, CancelToken token) {
    co_await WaitUntil([&] { return !use.Lasts() || !IsTransitioning(); }, token);
}
