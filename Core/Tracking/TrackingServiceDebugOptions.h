#pragma once
#include "DebugPanel/DebugPanel.h"

// Tracking's place in the debug panel. It offers no actions.
class TrackingServiceDebugOptions final : public DebugOptionContainer {
public:
    std::vector<DebugAction> Actions() override { return {}; }
};
