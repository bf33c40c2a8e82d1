#pragma once
#include "Tracking/AbstractKivoWorldTrackingEvent.h"

// An event of the tracking coordinator's own, which begins with the common properties.
class KivoWorldTrackingEvent final : public AbstractKivoWorldTrackingEvent {
public:
    KivoWorldTrackingEvent(std::string name, const KivoWorldTrackingContext& context)
        : AbstractKivoWorldTrackingEvent(std::move(name)) {
        AttachContext(context);
    }
};
