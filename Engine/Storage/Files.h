#pragma once
#include <filesystem>
#include <optional>
#include <string>
#include <string_view>

// The whole file, or nothing when it can't be read.
std::optional<std::string> ReadFile(const std::filesystem::path& path);

// Makes missing folders. Whoever reads meanwhile, or after a crash, sees the old file or the new one, never half of it.
// Throws std::system_error.
void WriteFile(const std::filesystem::path& path, std::string_view content);
