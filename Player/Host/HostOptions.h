#pragma once
#include "Assets/AssetFolder.h"
#include "EngioModule.h"
#include "Maths/Vector.h"
#include "Records/Json.h"

#include <optional>

// What the desktop host was started with.
struct HostOptions {
    struct Picture {
        double At;
        std::string File;
    };
    static const char* const Usage;

    // Throws std::invalid_argument, whose text is for the user.
    static HostOptions Parse(const std::vector<std::string>& arguments);

    std::string Activity = "world";
    Json Payload;
    bool WantsHelp = false;

    bool IsHeadless = false;
    bool IsSilent = false;  // as headless runs are, which don't follow real time
    glm::ivec2 Size{540, 1080};
    IEngioSurface::Insets SafeInsets;
    bool IsDark = false;
    EngioPlatform Platform = EngioPlatform::Android;
    bool LogsAll = false;

    std::optional<double> Seconds;
    std::string InputFile;  // "-" is standard input
    std::vector<Picture> Pictures;

    std::optional<std::uint64_t> Seed;
    std::optional<std::string> From;
    std::string DataFolder;
    int DaysAhead = 0;

    std::string AssetFolder = FindAssetFolder();
    std::vector<std::string> ModuleArguments;
};
