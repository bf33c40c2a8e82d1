/*
 * Reports how long a load has taken, along with a text fixed at construction. The clock is read
 * once when the object is made and again on each query.
 */
#pragma once
#include "Loop/Clocks.h"
#include "Maths/Numbers.h"

#include <string>

struct IActivityLoadTrackingContext {
    virtual ~IActivityLoadTrackingContext() = default;
    virtual const std::string& LoadContext() const = 0;
    virtual int LoadTimeMs() const = 0;  // so far
};

// Measures from the moment when the activity was asked for.
class ActivityLoadTrackingContext final : public IActivityLoadTrackingContext {
public:
    ActivityLoadTrackingContext(const Clocks& clocks, std::string loadContext)
        : _clocks(clocks), _start(clocks.Real()), _loadContext(std::move(loadContext)) {}

    const std::string& LoadContext() const override { return _loadContext; }
    // The clocks count in seconds, so 1.25 since the start gives 1250.
    int LoadTimeMs() const override { return ToWhole((_clocks.Real() - _start) * 1000); }

private:
    const Clocks& _clocks;
    double _start;
    std::string _loadContext;
};
