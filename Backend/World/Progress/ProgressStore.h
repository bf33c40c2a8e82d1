#pragma once
#include "Server/BackendSettings.h"
#include "World/Progress/LearnerProgress.h"

// Keeps each learner's progress in one file of the progress folder, or only in memory when there is no such folder.
class ProgressStore {
public:
    explicit ProgressStore(const BackendSettings& settings);

    // A learner without a file begins from the prepared progress. So does one whose file can't be read: that is set aside.
    LearnerProgress Load(std::int64_t userId);
    // The file has been replaced when this returns. If that fails it throws, and the progress stays as it was.
    void Save(std::int64_t userId, const LearnerProgress& progress);

private:
    std::filesystem::path FileOf(std::int64_t userId) const;
    std::optional<LearnerProgress> ReadSaved(std::int64_t userId) const;

    const std::filesystem::path _folder, _preparedFile;
    std::map<std::int64_t, LearnerProgress> _unsaved;  // all there is without a folder
};
