/*
 * Holds the log channel shared by the chest's code.
 */
#pragma once
#include "Logging/LoggerChannel.h"

struct UpgradableChestLog {
    inline static const LoggerChannel Logger{"UpgradableChest"};
};
