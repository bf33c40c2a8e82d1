/*
 * Checks how a command line is split and parsed, how the environment service chooses the asset
 * cache folder, and how bundle addresses turn into local files. The service starts from the
 * command line and the given folders until SetConfig replaces its config. The bundle test works on
 * real files, as the outcome depends on what is on disk.
 */
#include "Environment/AssetBundleCache.h"
#include "Environment/CommandLine.h"
#include "Environment/EnvironmentService.h"
#include "Storage/Files.h"
#include "Storage/Folders.h"
#include "Support/TemporaryFolder.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

using testing::ElementsAre;

TEST(Environment, CommandLinesAreSplitAndParsed) {
    using Argument = CommandLineArgument;
    // "c" is dropped, since "a" already has its value; "d" is an option without one.
    EXPECT_THAT(Argument::Parse({"-a", "b", "c", "-d"}), ElementsAre(Argument{"a", "b"}, Argument{"d", {}}));
    // Blanks in a row separate once, quotes hold words together, \" is a literal quote, and an
    // empty pair of quotes gives no argument.
    EXPECT_THAT(Argument::Split(R"(x  "two words" c\"d "" )"), ElementsAre("x", "two words", "c\"d"));
}

TEST(Environment, TheCacheFolderComesFromTheCommandLineUntilTheHostSpeaks) {
    const Folders folders{"/data", "/cache"};
    const auto cacheOf = [&](std::vector<std::string> arguments) {
        CommandLine commandLine(std::move(arguments));
        return EnvironmentService(folders, &commandLine).Config().AssetCacheDirectory;
    };
    // The later of two equal options wins. An option followed by another option, or by a blank,
    // has no usable value and leaves the default.
    EXPECT_EQ(cacheOf({"-kivo.assetCacheDirectory", "/old", "-kivo.assetCacheDirectory", "/bundles"}), "/bundles");
    EXPECT_EQ(cacheOf({"-kivo.assetCacheDirectory", "-other"}), "/cache");
    EXPECT_EQ(cacheOf({"-kivo.assetCacheDirectory", " "}), "/cache");

    EnvironmentService service(folders, nullptr);
    EXPECT_FALSE(service.OnEnvironmentConfigChanged.Latest());
    service.SetConfig({{}, true});
    // A config from the host replaces the old one whole: a directory it leaves out stays empty and
    // doesn't fall back to "/cache".
    EXPECT_EQ(service.Config().AssetCacheDirectory, std::nullopt);
    EXPECT_TRUE(service.OnEnvironmentConfigChanged.Latest()->IsDebugMenuEnabled);
}

TEST(Environment, BundlesComeFromTheFolderOnlyByPlainNames) {
    const TemporaryFolder files;
    const std::filesystem::path folder = files.Path;
    WriteFile(folder / "prefetched" / "town.bundle", "");
    WriteFile(folder / "secret.bundle", "");
    std::filesystem::create_directories(folder / "prefetched" / "folder.bundle");
    AssetBundleCache cache(folder);
    cache.Initialize((folder / "missing").string());
    // A folder that doesn't exist leaves the path as it was.
    EXPECT_EQ(cache.PrefetchedBundleCachePath(), folder);
    cache.Initialize((folder / "prefetched").string());

    const std::string town = (folder / "prefetched" / "town.bundle").string();
    // The query is cut off before the last slash is looked for, so the first case gives
    // town.bundle. An empty second value means that the id must come back unchanged; secret.bundle
    // does exist one folder up, so a name that climbed out would show.
    const std::pair<std::string, std::string> cases[] = {
        {"https://cdn.example/a/town.bundle?v=1/secret.bundle", town},
        {"HTTP://cdn.example/town.bundle", town},
        {"https://cdn.example/a/..\\secret.bundle", ""},
        {"https://cdn.example/a/..%2Fsecret.bundle", ""},
        {"https://cdn.example/a/..", ""},
        {"https://cdn.example/folder.bundle", ""},
        {"https://town.bundle", ""},
        {"https://cdn.example/", ""},
        {"Bundles/town.bundle", ""},
    };
    for (const auto& [id, resolved] : cases)
        EXPECT_EQ(cache.ResolveBundleSource({id, true, ""}), resolved.empty() ? id : resolved);
    // With the flag false the id is returned as it is, though the file is there.
    EXPECT_EQ(cache.ResolveBundleSource({"http://cdn.example/town.bundle", false, ""}), "http://cdn.example/town.bundle");
}
