/*
 * Loads a scene from a temporary folder and checks that the display draws nothing new until the
 * scene's component has had both OnStarted and a LateUpdate after it. The component notes its
 * progress in static flags, so the test can read them without finding the instance.
 */
#include "Display/Display.h"
#include "Facilities/Facilities.h"
#include "Runtime/Engine.h"
#include "Scene/ComponentTypes.h"
#include "Support/TemporaryFolder.h"

#include <gtest/gtest.h>

namespace {

// Finds its place only as it starts.
struct Newcomer final : Component, ILateUpdate {
    inline static bool HasStarted = false, HasBeenPlaced = false;
    void OnStarted() override { HasStarted = true; }
    void LateUpdate() override { HasBeenPlaced = HasStarted; }
};

}  // namespace

TEST(FirstPicture, ShowsASceneThatHasStartedAndFoundItsPlace) {
    const TemporaryFolder files;
    files.Write("Scenes/New.json", R"({"objects": [{"components": [{"type": "Newcomer"}, {"type": "Camera"}]}]})");
    Engine engine(files.Path);
    AddFacilities(engine, std::make_unique<OffscreenSurface>(40, 80),
                  {.UserFolders = {files.Path, files.Path}, .IsSilent = true});
    engine.Get<ComponentTypes>().Add<Newcomer>();
    const auto& display = engine.Get<Display>();
    engine.Step();
    engine.Get<Scenes>().Load("New").Forget();
    // The count is taken before the first step, so the loop ends right after the step that drew
    // something.
    for (const int before = display.DrawnFrames(); display.DrawnFrames() == before;) {
        EXPECT_FALSE(Newcomer::HasBeenPlaced);
        engine.Step();
    }
    EXPECT_TRUE(Newcomer::HasBeenPlaced);
}
