/*
 * Reads whole files, and replaces them by writing a new file beside the old one and renaming it
 * over the target. Failed writes throw after the new file is removed; failed reads return nothing.
 */
#include "Storage/Files.h"

#include <atomic>
#include <cerrno>
#include <fstream>
#include <system_error>

#include <fcntl.h>
#include <fmt/format.h>
#include <unistd.h>

std::optional<std::string> ReadFile(const std::filesystem::path& path) {
    std::error_code error;
    if (!std::filesystem::is_regular_file(path, error)) return std::nullopt;
    std::ifstream file(path, std::ios::binary);
    std::string content((std::istreambuf_iterator<char>(file)), {});
    // An empty file gives an empty string, not nullopt.
    return file.bad() || !file.is_open() ? std::nullopt : std::optional(std::move(content));
}

namespace {

struct OpenedFile {
    explicit OpenedFile(const std::filesystem::path& path)
        : Descriptor(open(path.c_str(), O_WRONLY | O_CREAT | O_TRUNC | O_CLOEXEC, 0644)) {
        if (Descriptor < 0) throw std::system_error(errno, std::generic_category(), path.string());
    }
    OpenedFile(const OpenedFile&) = delete;
    ~OpenedFile() { close(Descriptor); }
    const int Descriptor;
};

}  // namespace

static void WriteAll(int file, std::string_view content) {
    // One write may take only a part: if 4 of 10 bytes go out, the next round sends the other 6.
    // An interrupted call is repeated.
    while (!content.empty()) {
        const auto written = write(file, content.data(), content.size());
        if (written < 0 && errno == EINTR) continue;
        if (written < 0) throw std::system_error(errno, std::generic_category());
        content.remove_prefix(std::size_t(written));
    }
    // The content must reach the disk before the rename, or a crash could leave the final name on
    // an incomplete file.
    if (fsync(file) != 0) throw std::system_error(errno, std::generic_category());
}

void WriteFile(const std::filesystem::path& path, std::string_view content) {
    static std::atomic<int> count = 0;  // two threads may write the same file
    if (path.has_parent_path()) std::filesystem::create_directories(path.parent_path());
    const std::filesystem::path fresh = path.string() + fmt::format(".{}-{}", getpid(), ++count);
    try {
        // The temporary OpenedFile lives until the end of this statement, so the descriptor is
        // closed before the rename.
        WriteAll(OpenedFile(fresh).Descriptor, content);
        std::filesystem::rename(fresh, path);
    } catch (...) {
        unlink(fresh.c_str());
        throw;
    }
}
