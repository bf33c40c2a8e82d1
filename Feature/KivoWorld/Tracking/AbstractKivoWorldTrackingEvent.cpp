/*
 * Stamps the common properties onto an event. Score, level, day and session number are read at the
 * time of the call, so an event should be stamped when it is about to be sent.
 */
#include "Tracking/AbstractKivoWorldTrackingEvent.h"

#include "Tracking/KivoWorldTrackingContext.h"

void AbstractKivoWorldTrackingEvent::AttachContext(const KivoWorldTrackingContext& context) {
    WithProperty("activity_uuid", context.ActivityUuid)
        .WithProperty("kivoworld_client", KivoWorldTrackingContext::GetClient())
        .WithProperty("kivoworld_environment", KivoWorldTrackingContext::GetEnvironment())
        .WithProperty("kivoworld_world_score", context.WorldScore())
        .WithProperty("kivoworld_world_level", context.WorldLevel())
        .WithProperty("kivoworld_day", context.Day)
        .WithProperty("kivoworld_session_number", context.SessionNumber);
}
