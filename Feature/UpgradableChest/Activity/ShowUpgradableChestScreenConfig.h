#pragma once
#include "Activity/ChestTier.h"

#include <string>
#include <vector>

// What the host starts the chest with.
struct ShowUpgradableChestScreenConfig {
    bool IsDarkMode = false;
    int StartingTier = 0;
    int FinalTier = 0;
    std::vector<std::string> CallToActionText;  // at the start, then after each tap
    std::vector<std::string> TierText;          // from Common upwards
};
