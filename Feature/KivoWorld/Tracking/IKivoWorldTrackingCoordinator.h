#pragma once
#include <string>

// What the world tells the learner's analytics.
class IKivoWorldTrackingCoordinator {
public:
    virtual ~IKivoWorldTrackingCoordinator() = default;
    virtual std::string ActivityUuid() const = 0;  // of this visit
    virtual void TrackAbort(const std::string& reason) = 0;
};
