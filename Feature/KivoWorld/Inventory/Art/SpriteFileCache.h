#pragma once
#include "Inventory/IInventoryArt.h"

#include <filesystem>

class ThreadPool;
struct Folders;

// One file for each URL, in the cache folder. Beyond the budget, those that were used longest ago go.
class SpriteFileCache final : public ISpriteFileCache, public Living {
public:
    static constexpr std::uintmax_t BudgetBytes = 32 << 20, BytesBetweenTrims = 8 << 20;
    static constexpr const char* FolderName = "kivoworld-sprites";

    SpriteFileCache(const Folders& folders, ThreadPool& pool);

    void Delete(const std::string& url) override;
    Task<std::optional<std::string>> ReadAsync(std::string url) override;
    void Write(const std::string& url, std::string bytes) override;

    std::filesystem::path PathFor(const std::string& url) const;

private:
    class Writer;

    const std::filesystem::path _directory;
    ThreadPool& _pool;
    const std::shared_ptr<Writer> _writer;  // shared with the pool's jobs, which may outlast the world
};
