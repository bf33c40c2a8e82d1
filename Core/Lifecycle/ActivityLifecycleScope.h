#pragma once
#include "Scene/LifetimeScope.h"

// The scope of an activity, in its scene. Subclasses add their services and call Configure of this one.
class ActivityLifecycleScope : public LifetimeScope {
protected:
    void Configure(Scope& scope) override;
};
