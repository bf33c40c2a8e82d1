#pragma once

class EngioBridge;
struct ITrackingEvent;

struct ITrackingService {
    virtual ~ITrackingService() = default;
    virtual void Track(const ITrackingEvent& event) = 0;
};

// Hands analytics events to the host, which knows where they go.
class TrackingService final : public ITrackingService {
public:
    explicit TrackingService(EngioBridge& bridge) : _bridge(bridge) {}
    void Track(const ITrackingEvent& event) override;

private:
    EngioBridge& _bridge;
};
