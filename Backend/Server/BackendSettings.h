#pragma once
#include "Assets/AssetFolder.h"

#include <cstdint>
#include <filesystem>
#include <optional>
#include <string>

// What a local backend is started with.
struct BackendSettings {
    int Port = 0;                                                    // 0 takes any free one
    std::filesystem::path Content = FindAssetFolder() + "/Backend";  // the days, the conversations and the prepared progress
    std::filesystem::path Progress = {};                             // where the learners' progress is kept; empty: nowhere
    std::string From = "new";                                        // the prepared progress of a learner who has none yet
    int DaysAhead = 0;                                               // of the real date
    std::optional<std::uint64_t> Seed = {};                          // of whatever the backend draws at random
};
