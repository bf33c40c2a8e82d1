#pragma once
#include "DebugPanel/DebugPanel.h"
#include "Injection/EntryPoints.h"
#include "Performance/PerformanceDebugOptions.h"

#include <optional>

// Offers the activity's performance figures in the debug panel, if there is one.
class ActivityDebugInitializer final : public IStartable {
public:
    ActivityDebugInitializer(DebugPanel& panel, FrameTracker& frameTracker) : _panel(panel), _frameTracker(frameTracker) {}

    void Start() override {
        if (_panel.IsInitialised()) _panel.Add(_performanceDebugOptions.emplace(_frameTracker));
    }
    void Dispose() {
        if (_performanceDebugOptions) _panel.Remove(*_performanceDebugOptions);
    }

private:
    DebugPanel& _panel;
    FrameTracker& _frameTracker;
    std::optional<PerformanceDebugOptions> _performanceDebugOptions;
};
