#pragma once
#include "DebugPanel/DebugPanel.h"

class FrameTracker;

// Logs how smoothly the activity runs, at a developer's wish.
class PerformanceDebugOptions final : public DebugOptionContainer {
public:
    explicit PerformanceDebugOptions(FrameTracker& frameTracker) : _frameTracker(frameTracker) {}
    std::vector<DebugAction> Actions() override;

private:
    void LogFrameStats();

    FrameTracker& _frameTracker;
};
