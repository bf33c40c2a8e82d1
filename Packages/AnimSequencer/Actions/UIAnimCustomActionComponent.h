#pragma once
#include "Scene/Component.h"

// An animation that is a component of its own. A step drives it with the action {"type": "Custom"}.
class UIAnimCustomActionComponent : public Component {
public:
    float StartTime = 0, EndTime = 0;  // on the sequencer's timeline

    virtual void SetupTimings(float startTime, float endTime) {
        StartTime = startTime;
        EndTime = endTime;
    }
    virtual void CacheValues() = 0;
    virtual void ResetToCache() = 0;
    virtual void PrepareState() = 0;
    virtual void PerformAction(float easedValue) = 0;
    // Without it the eased value is kept between 0 and 1.
    virtual bool AllowsOvershoot() const { return true; }
};
