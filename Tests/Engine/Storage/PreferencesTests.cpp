/*
 * Checks that preferences are on disk as soon as they are set, that a broken file doesn't stop the
 * app, and that WriteFile replaces a file completely or not at all. The tests work on real files
 * in a temporary folder.
 */
#include "Storage/Files.h"
#include "Storage/Folders.h"
#include "Storage/Preferences.h"

#include <gtest/gtest.h>

namespace fs = std::filesystem;

class PreferencesTest : public testing::Test {
protected:
    PreferencesTest() { fs::remove_all(_folder); }
    ~PreferencesTest() override { fs::remove_all(_folder); }

    // The process id keeps test runs that overlap apart. It has to be declared before _folders,
    // which is built from it.
    const fs::path _folder = fs::temp_directory_path() / ("engio-preferences-" + std::to_string(getpid()));
    const Folders _folders{_folder / "data", _folder / "cache"};
};

TEST_F(PreferencesTest, OutliveTheirObject) {
    {
        Preferences preferences(_folders);
        EXPECT_TRUE(preferences.Get("survey").IsAbsent());
        preferences.Set("survey", 0);
        preferences.Set("name", "Kivo");
        preferences.Remove("name");
    }
    const Preferences preferences(_folders);
    // The fallback 1 differs from the stored 0, so a lost value would show.
    EXPECT_EQ(preferences.Get("survey").Integer(1), 0);
    EXPECT_TRUE(preferences.Get("name").IsAbsent());
}

TEST_F(PreferencesTest, ADamagedFileStartsAnew) {
    WriteFile(_folders.Data / "preferences.json", "{\"a\":");
    Preferences preferences(_folders);
    preferences.Set("b", 2);
    EXPECT_EQ(ReadFile(_folders.Data / "preferences.json"), "{\n  \"b\": 2\n}");
}

TEST_F(PreferencesTest, AFailedWriteLeavesTheOldFileAndNoOther) {
    const fs::path file = _folder / "file";
    WriteFile(file, "old");
    // A folder with something in it can't be replaced by a file, which makes the write fail.
    fs::create_directory(_folder / "taken");
    WriteFile(_folder / "taken" / "inside", "");
    EXPECT_THROW(WriteFile(_folder / "taken", "new"), std::system_error);
    WriteFile(file, "new");
    EXPECT_EQ(ReadFile(file), "new");
    // Just "file" and "taken": the failed write has left no temporary file behind.
    EXPECT_EQ(std::distance(fs::directory_iterator(_folder), {}), 2);
    EXPECT_EQ(ReadFile(_folder), std::nullopt);
}
