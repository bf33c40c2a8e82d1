#include "Assets/Assets.h"

#include <filesystem>
#include <fstream>
#include <sstream>

bool Assets::Has(const std::string& path) const { return std::filesystem::is_regular_file(PathOf(path)); }

std::string Assets::ReadBytes(const std::string& path) const {
    std::ifstream file(PathOf(path), std::ios::binary);
    std::ostringstream bytes;
    if (!Has(path) || !(bytes << file.rdbuf())) throw AssetError(PathOf(path) + ": can't be read");
    return std::move(bytes).str();
}

void Assets::ReleaseUnused() {
    // One asset may be all that still holds another.
    while (std::erase_if(_loaded, [](const auto& entry) { return entry.second.use_count() == 1; }) > 0) {}
}
