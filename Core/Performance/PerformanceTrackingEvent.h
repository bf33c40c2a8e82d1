#pragma once
#include "Tracking/TrackingEvent.h"

struct PerformanceSummary;

// What analytics learn of an activity's frames and memory when it exits.
class PerformanceTrackingEvent final : public TrackingEventBase<PerformanceTrackingEvent> {
public:
    static PerformanceTrackingEvent ActivityFpsSummary(const std::string& activityId, const PerformanceSummary& summary);
    static PerformanceTrackingEvent ActivityMemorySummary(const std::string& activityId, const PerformanceSummary& summary);

    std::string Name() const override { return _name; }

private:
    explicit PerformanceTrackingEvent(std::string name) : _name(std::move(name)) {}
    std::string _name;
};
