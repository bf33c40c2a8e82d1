#pragma once

// The kind of device that the host app runs on, given by whoever embeds the module.
struct HostPlatform {
    enum Kind { Android, IPhone };

    bool IsIPhone() const { return Is == IPhone; }

    Kind Is = Android;
};
