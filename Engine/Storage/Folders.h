#pragma once
#include <filesystem>
#include <string_view>

// Where the application may keep files.
struct Folders {
    std::filesystem::path Data;   // files that must persist
    std::filesystem::path Cache;  // what can be fetched or made again; the system may empty it

    static Folders OfUser(std::string_view application);
};
