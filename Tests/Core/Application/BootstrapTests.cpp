/*
 * Checks what the start of the application leaves behind: the scenes and objects after the boot
 * scene has handed over, the theme a new module begins with, and the form of the crash reporter's
 * address in the project's settings.
 */
#include "Application/CoreComponents.h"
#include "Application/CrashReporterOptionsConfiguration.h"
#include "Assets/RecordAsset.h"
#include "Core/Application/SampleActivity.h"
#include "Runtime/Engine.h"
#include "Scene/ComponentTypes.h"
#include "Support/ExpectedFailures.h"
#include "Support/KeptLog.h"
#include "Support/TemporaryFolder.h"

#include <gmock/gmock.h>

TEST(BootstrapTests, ItsObjectStaysAndAMissingControllerIsLogged) {
    ExpectedFailures failures;
    KeptLog log;
    TemporaryFolder assets;
    assets.Copy("Assets/Scenes/Bootstrap.json", "Scenes/Bootstrap.json");
    // Replaces the controller scene with one whose only object has no components, so the boot
    // finds the scene but no controller in it.
    assets.Write("Scenes/EmbeddedApplicationController.json", R"({"objects": [{"name": "Nobody"}]})");
    Engine engine(assets.Path);
    AddCoreComponents(engine.Get<ComponentTypes>());
    auto& scenes = engine.Get<Scenes>();

    scenes.Load("Bootstrap").Forget();
    for (int i = 0; i < 5; ++i) engine.Step();
    EXPECT_EQ(scenes.Active().Name(), "EmbeddedApplicationController");
    EXPECT_EQ(scenes.All().size(), 1u);
    ASSERT_EQ(scenes.Persistent().Roots().size(), 1u);
    EXPECT_EQ(scenes.Persistent().Roots()[0]->Name, "Bootstrap");
    EXPECT_THAT(log.TakeErrors(), testing::ElementsAre(testing::HasSubstr("ApplicationController not found")));
    EXPECT_EQ(failures.Take().size(), 1u);
}

TEST(BootstrapTests, EachStartBeginsLightUnlessAnotherModuleRuns) {
    {
        const SampleApplication first;
        KivoTheme::SetMode(KivoThemeMode::Dark);
        // Boots while the first module is still alive, so it must leave the dark mode alone. When
        // both are gone, the next boot starts light again.
        const SampleApplication beside;
        EXPECT_TRUE(KivoTheme::IsDark());
    }
    const SampleApplication next;
    EXPECT_TRUE(KivoTheme::IsLight());
}

TEST(BootstrapTests, TheCrashReportersAddressIsASetting) {
    CrashReporterOptions options;
    Assets().Load<CrashReporterOptionsConfiguration>(CrashReporterOptionsConfiguration::Path)->Configure(options);
    EXPECT_THAT(options.Dsn, testing::MatchesRegex("https://[0-9a-f]{32}@[^/]+/[0-9]+"));
}
