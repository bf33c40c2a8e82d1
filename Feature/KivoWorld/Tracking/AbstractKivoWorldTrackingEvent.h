#pragma once
#include "Tracking/TrackingEvent.h"

class KivoWorldTrackingContext;

// Base of the world's analytics events, all of which carry the same common properties.
class AbstractKivoWorldTrackingEvent : public TrackingEventBase<AbstractKivoWorldTrackingEvent> {
public:
    std::string Name() const override { return _name; }
    void AttachContext(const KivoWorldTrackingContext& context);

protected:
    explicit AbstractKivoWorldTrackingEvent(std::string name) : _name(std::move(name)) {}

private:
    std::string _name;
};
