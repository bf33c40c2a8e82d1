/*
 * Drives a whole EngioModule as an embedding app would: lifecycle messages go in as JSON, frames
 * are stepped by hand, and the host callbacks come back as short words in the order they were
 * heard. EmbeddingApp plays both surface and host, so a test can hide the picture, take away its
 * size or lose its context between two steps. The tests mostly wait by stepping, sixty frames to a
 * second, and not by the clock.
 */
#include "EngioModule.h"
#include "Korvalin/KorvalinApiConfig.h"
#include "Support/PhoneView.h"
#include "Support/TemporaryFolder.h"

#include <cmath>
#include <thread>

#include <gmock/gmock.h>

namespace {

using testing::ElementsAre;

constexpr auto StartChess = R"({"action": "StartActivity", "activityId": "ChessActivity"})";
constexpr auto StartChest = R"({"action": "StartActivity", "activityId": "UpgradableChestActivity",
                                "payload": {"startingTier": 1, "finalTier": 1}})";
constexpr auto EndActivity = R"({"action": "EndActivity"})";

// The module is declared last because it is handed this object and the folder's path while it is
// built. The view, the flags and the list of words exist by then and outlive it, so a callback
// during its destruction still finds them.
struct EmbeddingApp final : IEngioSurface, IEngioHost {
    Size Pixels() const override { return HasSize ? Size{100, 200} : Size{}; }
    void MakeCurrent() override { View.MakeCurrent(); }
    void Present() override {}
    bool IsVisible() const override { return IsShown; }
    int ContextNumber() const override { return View.ContextNumber(); }

    void OnInitialize() override { Heard.push_back("up"); }
    void OnDidEnterActivity() override { Heard.push_back("entered"); }
    void OnSessionCompleted(const std::string&, const std::string&) override { Heard.push_back("completed"); }
    void OnDidExitActivity() override {
        Heard.push_back("exited");
        EXPECT_EQ(View.Resources(), 0);
    }

    // Hands over what was heard since the last call and leaves the list empty; words caused by a
    // bare Step wait here for the next call.
    std::vector<std::string> After(int frames) {
        for (int i = 0; i < frames; ++i) Module.Step(1.0 / 60);
        return std::exchange(Heard, {});
    }

    PhoneView View{100, 200};
    bool IsShown = false, HasSize = true;
    TemporaryFolder Files;
    std::vector<std::string> Heard;
    EngioModule Module{
        *this, *this, {.AssetFolder = "Assets", .DataFolder = Files.Path, .CacheFolder = Files.Path, .IsSilent = true}};
};

TEST(EngioModuleTests, MessagesMayComeEarlyAndFromAnyThreadAndWaitWhileItIsPaused) {
    EmbeddingApp app;
    std::jthread([&] { app.Module.SendLifecycle(StartChess); }).join();
    EXPECT_THAT(app.After(60), ElementsAre("up", "entered"));

    std::jthread([&] { app.Module.SetPaused(true); }).join();
    app.Module.SendLifecycle(EndActivity);
    for (int frame = 0; frame < 60; ++frame) app.Module.Step();
    EXPECT_THAT(app.After(60), ElementsAre());
    app.Module.SetPaused(false);
    EXPECT_THAT(app.After(60), ElementsAre("exited"));
}

TEST(EngioModuleTests, TouchesAndPausesMayComeFromAnotherThreadWhileItSteps) {
    EmbeddingApp app;
    app.Module.SendLifecycle(StartChest);
    // Declared after the app, so it goes first: the jthread's destructor asks for a stop and joins
    // before the module it touches is destroyed.
    const std::jthread hand([&](const std::stop_token& done) {
        for (int tap = 0; !done.stop_requested(); ++tap) {
            app.Module.TouchDown(tap % 3, 50, 100);
            app.Module.TouchMove(tap % 3, 51, 100);
            // At 28 characters the name is beyond the short-string buffers of the common standard
            // libraries, so a std::string copy of it lives on the heap, where careless sharing
            // between threads shows sooner.
            app.Module.PressKey("a key whose name isn't short");
            app.Module.SetPaused(tap % 50 == 0);
            app.Module.TouchUp(tap % 3, 50, 100);
            std::this_thread::sleep_for(std::chrono::microseconds(200));
        }
    });
    std::vector<std::string> heard;
    for (int frame = 0; frame < 20'000 && (heard.empty() || heard.back() != "completed"); ++frame)
        std::ranges::move(app.After(1), std::back_inserter(heard));
    EXPECT_THAT(heard, ElementsAre("up", "entered", "completed"));
}

TEST(EngioModuleTests, ThePictureIsTheSameAfterWhateverAPhoneDoesToIt) {
    EmbeddingApp app;
    app.IsShown = true;
    app.Module.SendLifecycle(StartChess);
    app.After(60);
    const auto before = app.View.Pixels();
    // More than ten distinct pixel values rule out a blank picture, which would equal itself in
    // each case below.
    EXPECT_GT(std::set(before.begin(), before.end()).size(), 10U) << "there is a board";

    const auto isFree = [&] { EXPECT_EQ(app.View.Resources(), 0) << "graphics memory is kept"; };
    const std::pair<const char*, std::function<void()>> cases[] = {
        {"a new context",
         [&] {
             app.View.LoseContext();
             app.View.MakeContext();
         }},
        {"no context for a moment",
         [&] {
             app.View.LoseContext();
             app.Module.Step(0);
             app.View.MakeContext();
         }},
        {"a pause",
         [&] {
             app.Module.SetPaused(true);
             isFree();
             app.Module.SetPaused(false);
         }},
        {"a context that was lost in a pause",
         [&] {
             app.Module.SetPaused(true);
             app.View.LoseContext();
             app.View.MakeContext();
             app.Module.SetPaused(false);
         }},
        {"hiding",
         [&] {
             app.IsShown = false;
             app.Module.Step(0);
             isFree();
             app.IsShown = true;
         }},
        {"no size for a moment",
         [&] {
             app.HasSize = false;
             app.Module.Step(0);
             app.HasSize = true;
         }},
        {"frames that no clock should give",
         [&] {
             // Negative, not a number, infinite or zero: none of these times may move the
             // animation on, or the picture would differ.
             for (const double seconds : {-0.005, std::nan(""), HUGE_VAL, 0.0, 0.0}) app.Module.Step(seconds);
         }},
    };
    // The cases share one app and run in this order, so each begins with whatever the one before
    // left behind. A step of zero seconds draws again without moving time on.
    for (const auto& [what, happens] : cases) {
        happens();
        app.Module.Step(0);
        EXPECT_TRUE(app.View.Pixels() == before) << what;
    }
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

TEST(EngioModuleTests, WithoutAnOriginTheBackendIsTheAppsOwnWhateverTheLastModuleHad) {
    EmbeddingApp app;
    EngioSettings settings{
        .AssetFolder = "Assets", .DataFolder = app.Files.Path, .CacheFolder = app.Files.Path, .IsSilent = true};
    // BaseUrl is shared by the modules and not kept in each. It is read here while only the app's
    // own module exists, whose settings name no origin.
    const std::string usual = KorvalinApiConfig::BaseUrl;
    for (const char* origin : {"https://staging.example.com", ""}) {
        settings.BackendOrigin = origin;
        const EngioModule module(app, app, settings);
        EXPECT_EQ(KorvalinApiConfig::BaseUrl, *origin ? origin : usual);
    }
}

TEST(EngioModuleTests, NeedsItsAssetFolderButNoWorkingDirectory) {
    EmbeddingApp app;
    EXPECT_THAT([&] { EngioModule(app, app, {.AssetFolder = "Elsewhere"}); },
                testing::ThrowsMessage<std::runtime_error>(testing::HasSubstr("\"Elsewhere\" isn't the module's asset folder")));

    const auto project = std::filesystem::current_path();
    std::filesystem::current_path(app.Files.Path);
    // The activity starts after the current folder has changed, so the relative asset path must
    // have been settled when the app was built.
    app.Module.SendLifecycle(StartChess);
    EXPECT_THAT(app.After(60), ElementsAre("up", "entered"));
    // Put back for later tests in this process, which name their asset folder relatively. A failed
    // EXPECT still gets to this line, while an ASSERT would leave early.
    std::filesystem::current_path(project);
}

}  // namespace
