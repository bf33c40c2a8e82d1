/*
 * Climbs from the program's own file towards the root until a folder contains Assets/Scenes.
 */
#include "Assets/AssetFolder.h"

#include <filesystem>

std::string FindAssetFolder() {
    std::error_code unknown;
    // If the link can't be read the path is empty, which ends the loop at once, as reaching the
    // root does.
    for (auto folder = std::filesystem::read_symlink("/proc/self/exe", unknown); folder.has_relative_path();) {
        folder = folder.parent_path();
        if (is_directory(folder / "Assets" / "Scenes", unknown)) return folder / "Assets";
    }
    return "Assets";
}
