#pragma once
#include <optional>
#include <string>

struct EngioEnvironmentConfig {
    std::optional<std::string> AssetCacheDirectory;  // holds prefetched asset bundles
    bool IsDebugMenuEnabled = false;
};
