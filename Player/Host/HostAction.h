#pragma once

// What the host app has buttons for, or does by itself.
enum class HostAction {
    Start,  // the activity that was chosen last
    End,
    Pause,
    Resume,

    Theme,  // to the other one
    Light,
    Dark,

    // These start another activity.
    Next,
    World,
    Chess,
    Chest,

    // What the host believes of the network, and tells the town. The backend's own mood is another matter.
    Online,
    Offline,
    Maintenance,
};
