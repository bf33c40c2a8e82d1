#pragma once
#include "Storage/Folders.h"

struct HostOptions;

// Where a run keeps progress, preferences and caches: in the folder of --data, in the user's own folders, or, when it begins
// from prepared progress, in a temporary folder that goes with it.
class HostFolders : public Folders {
public:
    explicit HostFolders(const HostOptions& options);
    ~HostFolders();
    HostFolders(const HostFolders&) = delete;

private:
    std::filesystem::path _temporary;
};
