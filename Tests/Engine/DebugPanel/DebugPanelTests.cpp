/*
 * Opens a debug panel on an off-screen display and taps it with a finger, so the way from input
 * through events and the view to an option's action is covered. The panel shows itself only once
 * it is initialised.
 */
#include "DebugPanel/DebugPanel.h"
#include "DebugPanel/DebugPanelView.h"
#include "Input/Input.h"
#include "Runtime/Engine.h"

#include <gtest/gtest.h>

namespace {

// Counts how often each of its two actions runs.
struct Options : DebugOptionContainer {
    std::vector<DebugAction> Actions() override {
        return {{"Board", "Copy the log", [this] { ++Copied; }}, {"Board", "Reset", [this] { ++Reset; }}};
    }
    int Copied = 0, Reset = 0;
};

TEST(DebugPanelTest, RunsWhatIsTapped) {
    Engine engine;
    auto& loop = engine.Get<Loop>();
    auto& display = engine.Add<Display>(std::make_unique<OffscreenSurface>(400, 800), loop);
    auto& input = engine.Add<Input>(loop);
    auto& events = engine.Add<EventSystem>(loop, input);
    auto& panel = engine.Add<DebugPanel>();
    engine.Add<DebugPanelView>(panel, display, events, loop);
    Options options;
    panel.Add(options);

    const auto tap = [&](float y) {
        input.FingerDown(0, {200, y});
        input.FingerUp(0, {200, y});
        // Leaves a few frames for the touch to be handled and its effect to be seen.
        for (int frame = 0; frame < 3; ++frame) engine.Step();
    };
    panel.Show();
    EXPECT_FALSE(panel.IsVisible()) << "nobody initialised it";
    EXPECT_FALSE(events.IsOverInterface({200, 400}));

    panel.Initialise();
    panel.Show();
    engine.Step();
    EXPECT_TRUE(events.IsOverInterface({200, 400}));
    EXPECT_NE(display.TakePicture().At(200, 400), 0xff000000);
    // Six taps from 690 down to 615. The exact rows don't matter, so the counts only have to be
    // above zero.
    for (float y = 690; y > 600; y -= 15) tap(y);
    EXPECT_GT(options.Copied, 0);
    EXPECT_GT(options.Reset, 0);
    tap(730);
    EXPECT_FALSE(panel.IsVisible()) << "the topmost button closes it";
    // The options are destroyed before the engine, so the panel has to let go of them first.
    panel.Remove(options);
}

}  // namespace
