#pragma once
#include "DebugPanel/DebugPanel.h"

// Breaks the application in several ways, to see that it is reported.
class ErrorTestingDebugOptions final : public DebugOptionContainer {
public:
    std::vector<DebugAction> Actions() override;
};
