#pragma once
#include "Lifecycle/ActivityLifecycleScope.h"

// The services of the chess board.
class ChessActivityLifecycleScope final : public ActivityLifecycleScope {
protected:
    void Configure(Scope& scope) override;
};
