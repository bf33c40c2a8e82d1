/*
 * Supplies the chest's start payload: the one given, or a usual one parsed from JSON when none was
 * given.
 */
#include "Chest/ChestHost.h"

constexpr const char* UsualChest = R"({
    "startingTier": 1,
    "finalTier": 3,
    "callToActionText": ["Tap your chest!", "Nice! Tap again", "One more tap!", "It's ready. Open it!"],
    "tierText": ["Common chest", "Rare chest", "Epic chest", "Mega chest"]
})";

Json ChestHost::LaunchPayload(Json given, const DeviceState& device) {
    Json payload = given.IsAbsent() ? Json::Parse(UsualChest) : std::move(given);
    // A theme that the payload already names wins over the device's.
    if (payload.IsObject() && payload["isDarkMode"].IsAbsent()) payload.Set("isDarkMode", device.IsDark);
    return payload;
}
