/*
 * Keeps the environment's configuration. The constructor takes the asset folder from the command
 * line, or else the Cache folder, and SetConfig later replaces the whole configuration and
 * publishes it.
 */
#include "Environment/EnvironmentService.h"

#include "Environment/CommandLine.h"
#include "Logging/Log.h"
#include "Storage/Folders.h"

#include <fmt/format.h>

static std::string AssetCacheDirectory(const Folders& folders, CommandLine* commandLine) {
    if (commandLine) {
        const auto& arguments = commandLine->GetAllArguments();
        const auto found = arguments.find("kivo.assetCacheDirectory");
        // An option given without a value is in the map but holds nothing, so both are checked
        // before the value is read.
        const bool isGiven = found != arguments.end() && found->second;
        if (isGiven && found->second->find_first_not_of(" \t\r\n") != std::string::npos) return *found->second;
    }
    Log::ApplicationController().Error("kivo.assetCacheDirectory is not provided with the command line arguments.");
    return folders.Cache.string();
}

EnvironmentService::EnvironmentService(const Folders& folders, CommandLine* commandLine) {
    _config.AssetCacheDirectory = AssetCacheDirectory(folders, commandLine);
}

void EnvironmentService::SetConfig(EngioEnvironmentConfig config) {
    _config = std::move(config);
    Log::Default().Info(fmt::format("[EnvironmentService] SetConfig: AssetCacheDirectory={}, IsDebugMenuEnabled={}",
                                    _config.AssetCacheDirectory.value_or(""), _config.IsDebugMenuEnabled ? "True" : "False"));
    // Publishes a copy after storing, so a subscriber that reads Config() already finds the new
    // values.
    OnEnvironmentConfigChanged.Publish(EngioEnvironmentConfig(_config));
}
