#pragma once
#include "Records/Json.h"

#include <filesystem>

struct Folders;

// Small values that outlive the process: preferences.Get("Music.Volume").Number(1). Kept in one file in the data folder.
class Preferences {
public:
    explicit Preferences(const Folders& folders);

    const Json& Get(std::string_view key) const { return _values[key]; }  // absent when never set
    void Set(std::string_view key, Json value);
    void Remove(std::string_view key);

private:
    void Save() const;

    const std::filesystem::path _file;
    Json _values;
};
