/*
 * Loads a scene with a LoadingScreenManager and a curtain that fades, then checks that the curtain
 * stays while some handle is unreleased. Run advances simulated time in small frames, and the
 * waits are chosen against the length of one fade.
 */
#include "Application/CoreComponents.h"
#include "Lifecycle/LoadingScreenManager.h"
#include "Runtime/Engine.h"
#include "Scene/ComponentTypes.h"
#include "Support/TemporaryFolder.h"

#include <gtest/gtest.h>

namespace {

// Fades for a second in each direction.
struct Curtain final : AbstractSplashScreen {
    Task<> AnimateShow() override {
        co_await Delay(1, Uncancellable);
        IsUp = true;
    }
    Task<> AnimateHide(CancelToken token) override {
        co_await Delay(1, token);
        // Until the delay is over the curtain counts as up and stays active, so a fade cut short
        // leaves both unchanged.
        IsUp = false;
        Object().SetActive(false);
    }
    bool IsUp = false;
};

struct LoadingScreenTests : testing::Test {
    LoadingScreenTests() {
        Files.Write("Scenes/Loading.json", R"({"objects": [
            {"name": "Manager", "components": [{"type": "LoadingScreenManager", "korvalinSplashScreen": "Curtain"}],
             "children": [{"name": "Curtain", "active": false, "components": [{"type": "Curtain"}]}]}]})");
        // Has to come before loading, as the scene names its components by type.
        AddCoreComponents(App.Get<ComponentTypes>());
        App.Get<ComponentTypes>().Add<Curtain>();
        App.Get<Scenes>().Load("Loading").Forget();
        Run(0.1);
        SceneObject& root = *App.Get<Scenes>().Persistent().Roots().back();
        Manager = root.Find<LoadingScreenManager>();
        Screen = root.FindBelow<Curtain>();
    }
    void Run(double seconds) {
        for (double time = 0; time < seconds; time += 0.05) App.Step(0.05);
    }

    // Declared before App, which takes its path.
    TemporaryFolder Files;
    Engine App{Files.Path};
    LoadingScreenManager* Manager;
    Curtain* Screen;
};

TEST_F(LoadingScreenTests, StaysUntilNobodyNeedsIt) {
    const auto first = Manager->RequireLoadingScreen("first"), second = Manager->RequireLoadingScreen("second");
    Run(1.2);
    EXPECT_TRUE(Screen->IsUp);
    first->Release();
    // A handle counts once however often it is released, so the second one still holds the
    // curtain.
    first->Release();
    Run(1.2);
    EXPECT_TRUE(Screen->IsUp);
    second->Release();
    Run(1.2);
    EXPECT_FALSE(Screen->Object().IsActive());
}

TEST_F(LoadingScreenTests, IsNotLostWhenNeededAgainWhileItHides) {
    for (const double waited : {0.5, 1.5}) {  // before it is fully shown, and while it fades away
        const auto handle = Manager->RequireLoadingScreen("first");
        // For 1.5 the curtain is fully up after 1.2 seconds and half faded when asked for again;
        // for 0.5 it is halfway up, and Run(0) lets no frame pass in between.
        Run(waited > 1 ? 1.2 : waited);
        handle->Release();
        Run(waited > 1 ? 0.5 : 0);
        const auto again = Manager->RequireLoadingScreen("again");
        Run(3);
        EXPECT_TRUE(Screen->Object().IsActive() && Screen->IsUp) << waited;
        again->Release();
        Run(3);
        EXPECT_FALSE(Screen->Object().IsActive()) << waited;
    }
}

}  // namespace
