/*
 * Chooses the data and cache folders at construction, and removes them again at the end if they
 * were temporary.
 */
#include "Host/HostFolders.h"

#include "Host/HostOptions.h"

#include <cstdlib>

static std::filesystem::path MakeTemporaryFolder() {
    std::string pattern = std::filesystem::temp_directory_path() / "engio-XXXXXX";
    // mkdtemp writes the real name over the X's in place, so pattern then holds the new path.
    if (!mkdtemp(pattern.data())) throw std::runtime_error("Can't make a temporary folder like " + pattern);
    return pattern;
}

HostFolders::HostFolders(const HostOptions& options) : Folders(OfUser("engio")) {
    if (options.DataFolder.empty() && (options.IsHeadless || options.From)) _temporary = MakeTemporaryFolder();
    // With neither folder the ones from OfUser stay.
    if (const auto top = _temporary.empty() ? std::filesystem::path(options.DataFolder) : _temporary; !top.empty()) {
        Data = absolute(top) / "data";
        Cache = absolute(top) / "cache";
    }
}

HostFolders::~HostFolders() {
    // Takes the failure that would otherwise be thrown out of a destructor.
    std::error_code ignored;
    if (!_temporary.empty()) remove_all(_temporary, ignored);
}
