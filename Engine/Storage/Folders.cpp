/*
 * Picks the user's data and cache folders from the environment, then from the home folder, then
 * from the temporary one, and appends the application's name.
 */
#include "Storage/Folders.h"

#include <cstdlib>

static std::filesystem::path UserFolder(const char* variable, const char* belowHome) {
    // A relative value is ignored: "/data" is used, "data" falls through to HOME.
    if (const char* folder = std::getenv(variable); folder && *folder == '/') return folder;
    if (const char* home = std::getenv("HOME"); home && *home) return std::filesystem::path(home) / belowHome;
    return std::filesystem::temp_directory_path();
}

Folders Folders::OfUser(std::string_view application) {
    return {UserFolder("XDG_DATA_HOME", ".local/share") / application, UserFolder("XDG_CACHE_HOME", ".cache") / application};
}
