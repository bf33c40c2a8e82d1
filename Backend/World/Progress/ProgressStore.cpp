/*
 * Looks for a learner's progress in memory, then in the learner's own file, and falls back on the
 * prepared file, so Load has an answer for a learner it has not met. Save writes to one of the
 * first two places, depending on whether a folder is set. Files are read and written in the same
 * dialect, and reading also checks the version.
 */
#include "World/Progress/ProgressStore.h"

#include "Records/Record.h"
#include "Storage/Files.h"

#include <fmt/format.h>

namespace {

constexpr int ProgressVersion = 1;

LearnerProgress ReadProgress(const std::filesystem::path& file) {
    const auto text = ReadFile(file);
    if (!text) throw std::runtime_error(file.string() + " can't be read");
    try {
        auto progress = ReadRecord<LearnerProgress>(*text, Dialect::Authored);
        // Thrown inside the try on purpose: a wrong version then gets the file's name in front of
        // it, just like a text that doesn't parse.
        if (progress.Version != ProgressVersion) throw JsonError(fmt::format("expected version {}", ProgressVersion));
        return progress;
    } catch (const JsonError& error) { throw std::runtime_error(file.string() + ": " + error.what()); }
}

std::filesystem::path SetAside(const std::filesystem::path& file) {
    // Counts up to the first free name, so a file set aside earlier isn't replaced by the rename.
    for (int number = 1;; ++number) {
        std::filesystem::path aside = fmt::format("{}.unreadable-{}", file.string(), number);
        if (std::filesystem::exists(aside)) continue;
        std::filesystem::rename(file, aside);
        return aside;
    }
}

}  // namespace

ProgressStore::ProgressStore(const BackendSettings& settings)
    : _folder(settings.Progress), _preparedFile(settings.Content / "Progress" / (settings.From + ".json")) {}

LearnerProgress ProgressStore::Load(std::int64_t userId) {
    if (_unsaved.contains(userId)) return _unsaved.at(userId);
    if (auto saved = ReadSaved(userId)) return std::move(*saved);
    return ReadProgress(_preparedFile);
}

void ProgressStore::Save(std::int64_t userId, const LearnerProgress& progress) {
    if (_folder.empty())
        _unsaved[userId] = progress;
    else
        WriteFile(FileOf(userId), ToJson(progress, Dialect::Authored).Print(true));
}

std::filesystem::path ProgressStore::FileOf(std::int64_t userId) const {
    return _folder / fmt::format("learner-{}.json", userId);
}

std::optional<LearnerProgress> ProgressStore::ReadSaved(std::int64_t userId) const {
    const auto file = FileOf(userId);
    // The folder is checked first, because with an empty one FileOf gives a bare file name, which
    // would be looked up in the working directory.
    if (_folder.empty() || !std::filesystem::exists(file)) return {};
    try {
        return ReadProgress(file);
    } catch (const std::runtime_error& error) {
        fmt::print(stderr, "{}. The learner begins anew; the file is kept as {}\n", error.what(), SetAside(file).string());
        return {};
    }
}
