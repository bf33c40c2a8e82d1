/*
 * Stores picture bytes in files named by a hash of the URL, with all disk work done on the thread
 * pool. Reads go without a lock and set the file's write time to now, which serves as its time of
 * last use. Writes and deletions go through the shared Writer under its mutex, and now and then a
 * write trims the folder by those times. Disk errors are logged, not passed to the caller.
 */
#include "Inventory/Art/SpriteFileCache.h"

#include "Foundation/KivoWorldLog.h"
#include "Loop/ThreadPool.h"
#include "Storage/Files.h"
#include "Storage/Folders.h"

#include <algorithm>
#include <fstream>
#include <mutex>

#include <boost/uuid/name_generator_sha1.hpp>
#include <fmt/ranges.h>

namespace {

namespace fs = std::filesystem;

// Takes no lock: a file has its name only once it is whole.
std::optional<std::string> ReadAndTouch(const std::string& url, const fs::path& file) {
    std::error_code ignored;
    if (!fs::exists(file, ignored)) return {};
    auto bytes = ReadFile(file);
    if (bytes)
        fs::last_write_time(file, fs::file_time_type::clock::now(), ignored);
    else
        KivoWorldLog.Error(fmt::format("Could not read cached sprite for ({}): {} is unreadable", url, file.string()));
    return bytes;
}

void WriteThenRename(const fs::path& file, const std::string& bytes) {
    const fs::path part = file.string() + ".part";
    std::ofstream stream(part, std::ios::binary);
    stream.write(bytes.data(), std::ssize(bytes));
    // Closed before the check, because buffered bytes may reach the disk only now and fail there.
    // The rename must come last, so that readers never meet half a file.
    stream.close();
    if (!stream) throw std::system_error(errno, std::generic_category(), part.string());
    fs::rename(part, file);
}

void TrimToBudget(const fs::path& directory) {
    struct Cached {
        fs::path File;
        fs::file_time_type Used;
        std::uintmax_t Size;
    };
    std::vector<Cached> files;
    std::uintmax_t total = 0;
    for (const auto& entry : fs::directory_iterator(directory))
        if (entry.is_regular_file()) total += files.emplace_back(entry.path(), entry.last_write_time(), entry.file_size()).Size;

    // Oldest first. With 40 MiB in files of 5 MiB, the loop removes two, going from 40 to 35 to
    // 30, and stops below the budget of 32. A file that cannot be removed still counts, so the
    // next one goes in its place.
    std::ranges::sort(files, {}, &Cached::Used);
    for (const auto& cached : files) {
        if (total <= SpriteFileCache::BudgetBytes) return;
        std::error_code error;
        fs::remove(cached.File, error);
        if (error)
            KivoWorldLog.Error(
                fmt::format("Could not evict ({}) from the sprite cache: {}", cached.File.filename().string(), error.message()));
        else
            total -= cached.Size;
    }
}

}  // namespace

// Everything that changes the folder, one thread at a time.
class SpriteFileCache::Writer {
public:
    void Write(const std::string& url, const fs::path& file, const std::string& bytes) {
        const std::scoped_lock lock(_writeLock);
        try {
            fs::create_directories(file.parent_path());
            // A stored URL is not written again; new bytes for it need a Delete first.
            if (fs::exists(file)) return;
            WriteThenRename(file, bytes);
            _bytesSinceTrim += bytes.size();
            // A trim comes after every 8 MiB written, not after each file, so the folder can pass
            // its budget by nearly that much in between.
            if (_bytesSinceTrim < BytesBetweenTrims) return;
            _bytesSinceTrim = 0;
            TrimToBudget(file.parent_path());
        } catch (const std::system_error& error) {
            KivoWorldLog.Error(fmt::format("Could not cache sprite for ({}): {}", url, error.what()));
        }
    }

    void Delete(const std::string& url, const fs::path& file) {
        const std::scoped_lock lock(_writeLock);
        std::error_code error;
        // A file that is already gone is no error here.
        fs::remove(file, error);
        if (error) KivoWorldLog.Error(fmt::format("Could not drop the cached sprite for ({}): {}", url, error.message()));
    }

private:
    std::mutex _writeLock;
    std::uintmax_t _bytesSinceTrim = BudgetBytes;  // so that the first write trims what earlier launches left
};

SpriteFileCache::SpriteFileCache(const Folders& folders, ThreadPool& pool)
    : _directory(folders.Cache / FolderName), _pool(pool), _writer(std::make_shared<Writer>()) {}

void SpriteFileCache::Delete(const std::string& url) {
    _pool.Run([writer = _writer, url, file = PathFor(url)] { writer->Delete(url, file); }).Forget();
}

Task<std::optional<std::string>> SpriteFileCache::ReadAsync(std::string url) {
    return _pool.Run([url, file = PathFor(url)] { return ReadAndTouch(url, file); });
}

void SpriteFileCache::Write(const std::string& url, std::string bytes) {
    _pool.Run([writer = _writer, url, file = PathFor(url), bytes = std::move(bytes)] { writer->Write(url, file, bytes); })
        .Forget();
}

// URLs can hold characters that file names cannot. The name-based UUID is the same at each launch,
// and its 16 bytes give 32 hex digits; the 02 keeps a byte such as 0x0a as "0a".
fs::path SpriteFileCache::PathFor(const std::string& url) const {
    const auto hash = boost::uuids::name_generator_sha1(boost::uuids::ns::url())(url);
    return _directory / fmt::format("{:02x}", fmt::join(hash.begin(), hash.end(), ""));
}
