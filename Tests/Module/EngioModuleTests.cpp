#include "Display/Surface.h"
#include "EngioModule.h"
#include "Support/TemporaryFolder.h"

#include <thread>

#include <gmock/gmock.h>

namespace {

using testing::ElementsAre;

constexpr auto StartChess = R"({"action": "StartActivity", "activityId": "ChessActivity"})";
constexpr auto EndActivity = R"({"action": "EndActivity"})";

struct EmbeddingApp final : IEngioSurface, IEngioHost {
    Size Pixels() const override { return {100, 200}; }
    void MakeCurrent() override { Context.MakeCurrent(); }
    void Present() override {}
    bool IsVisible() const override { return false; }

    void OnInitialize() override { Heard.push_back("up"); }
    void OnDidEnterActivity() override { Heard.push_back("entered"); }
    void OnDidExitActivity() override { Heard.push_back("exited"); }

    std::vector<std::string> After(int frames) {
        for (int i = 0; i < frames; ++i) Module.Step(1.0 / 60);
        return std::exchange(Heard, {});
    }

    OffscreenSurface Context{100, 200};
    TemporaryFolder Files;
    std::vector<std::string> Heard;
    EngioModule Module{
        *this, *this, {.AssetFolder = "Assets", .DataFolder = Files.Path, .CacheFolder = Files.Path, .IsSilent = true}};
};

TEST(EngioModuleTests, MessagesMayComeEarlyAndFromAnyThreadAndWaitWhileItIsPaused) {
    EmbeddingApp app;
    std::jthread([&] { app.Module.SendLifecycle(StartChess); }).join();
    EXPECT_THAT(app.After(60), ElementsAre("up", "entered"));

    app.Module.SetPaused(true);
    app.Module.SendLifecycle(EndActivity);
    for (int frame = 0; frame < 60; ++frame) app.Module.Step();
    EXPECT_THAT(app.After(60), ElementsAre());
    app.Module.SetPaused(false);
    EXPECT_THAT(app.After(60), ElementsAre("exited"));
}

TEST(EngioModuleTests, TwoLiveSideBySideAndOneMayEndFirst) {
    auto first = std::make_unique<EmbeddingApp>();
    EmbeddingApp second;
    first->Module.SendLifecycle(StartChess);
    EXPECT_THAT(first->After(60), ElementsAre("up", "entered"));
    EXPECT_THAT(second.After(60), ElementsAre("up"));
    first.reset();
    second.Module.SendLifecycle(StartChess);
    EXPECT_THAT(second.After(60), ElementsAre("entered"));
}

TEST(EngioModuleTests, NeedsItsAssetFolderButNoWorkingDirectory) {
    EmbeddingApp app;
    EXPECT_THAT([&] { EngioModule(app, app, {.AssetFolder = "Elsewhere"}); },
                testing::ThrowsMessage<std::runtime_error>(testing::HasSubstr("\"Elsewhere\" isn't the module's asset folder")));

    const auto project = std::filesystem::current_path();
    std::filesystem::current_path(app.Files.Path);
    app.Module.SendLifecycle(StartChess);
    EXPECT_THAT(app.After(60), ElementsAre("up", "entered"));
    std::filesystem::current_path(project);
}

}  // namespace
