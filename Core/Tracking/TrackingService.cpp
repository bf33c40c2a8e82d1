/*
 * Passes an event's name and properties to the native bridge, dropping events without a name.
 */
#include "Tracking/TrackingService.h"

#include "Bridge/EngioBridge.h"
#include "Logging/Log.h"
#include "Tracking/TrackingEvent.h"

void TrackingService::Track(const ITrackingEvent& event) {
    const std::string name = event.Name();
    if (name.empty()) {
        Log::Engine().Warning("[TrackingService] Attempted to track event with empty name");
        return;
    }
    // The host gets an object in every case: absent properties become an empty one.
    _bridge.Native().Track(name, event.Properties().IsObject() ? event.Properties() : Json(Json::Object()));
}
