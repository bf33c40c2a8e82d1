// A folder of files for one test.
#pragma once
#include <filesystem>
#include <fstream>
#include <string>

// The folder lives exactly as long as the object. Copying is forbidden because the first copy
// destroyed would delete the folder of the other.
class TemporaryFolder {
public:
    TemporaryFolder() {
        // mkdtemp replaces the X's in place, so it needs a writable string.
        std::string pattern = (std::filesystem::temp_directory_path() / "engio-XXXXXX").string();
        Path = mkdtemp(pattern.data());
    }
    ~TemporaryFolder() { std::filesystem::remove_all(Path); }
    TemporaryFolder(const TemporaryFolder&) = delete;

    // Creates the folders in between: "a/b.txt" makes "a" first. An existing file is overwritten.
    void Write(const std::string& file, const std::string& text) const {
        const auto path = std::filesystem::path(Path) / file;
        std::filesystem::create_directories(path.parent_path());
        std::ofstream(path) << text;
    }

    // Unlike Write, this throws if the file already exists.
    void Copy(const std::string& from, const std::string& file) const {
        const auto path = std::filesystem::path(Path) / file;
        std::filesystem::create_directories(path.parent_path());
        std::filesystem::copy_file(from, path);
    }

    std::string Path;
};
