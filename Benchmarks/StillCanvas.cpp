// A frame of a canvas on which nothing changes must take a small part of one in which everything is built again.
#include "Canvas/Canvas.h"
#include "Canvas/Canvases.h"
#include "Canvas/Image.h"
#include "Canvas/TextLabel.h"
#include "Goals.h"
#include "Input/Input.h"
#include "Runtime/Engine.h"
#include "Text/TextEngine.h"

namespace {

// Five hundred rows under one canvas, each an image with a text of its own below it. The
// constructor ends with one step, so whatever the first frame has to do falls outside the timed
// loops.
struct Screen {
    Engine App;
    Canvases* All;
    std::vector<TextLabel*> Labels;

    Screen() {
        auto& display = App.Add<Display>(std::make_unique<OffscreenSurface>(400, 800), App.Get<Loop>());
        display.RenderInterval = 1 << 30;  // the interface pass alone
        auto& events = App.Add<EventSystem>(App.Get<Loop>(), App.Add<Input>());
        All = &App.Add<Canvases>(App.Get<Loop>(), App.Get<Scenes>(), display, App.Add<TextEngine>(), events);
        SceneObject& root = App.Get<Scenes>().Create("Canvas");
        root.Add<Canvas>();
        for (int i = 0; i < 500; ++i) {
            SceneObject& row = App.Get<Scenes>().Create("Row", &root);
            row.Add<Image>();
            Labels.push_back(&App.Get<Scenes>().Create("Text", &row).Add<TextLabel>());
            Labels.back()->SetText("Palabra " + std::to_string(i));
        }
        App.Step();
    }
};

void StillFrame(benchmark::State& state) {
    Screen screen;
    // Read after the first frame, so any later change means that a still frame built something
    // again. The times alone might not show a single rebuild among many frames.
    const int built = screen.All->BuiltGraphics();
    for (auto _ : state) screen.App.Step();
    if (screen.All->BuiltGraphics() != built) state.SkipWithError("a still canvas was built again");
}
BENCHMARK(StillFrame);

void FrameThatBuildsAllTexts(benchmark::State& state) {
    Screen screen;
    for (auto _ : state) {
        // Marked anew in each round, within the measured time. It is the 500 texts that are
        // marked, not the images above them.
        for (TextLabel* label : screen.Labels) label->SetVerticesDirty();
        screen.App.Step();
    }
}
BENCHMARK(FrameThatBuildsAllTexts);

}  // namespace

int main(int count, char** arguments) {
    Goals goals(count, arguments);
    // With 0.1, a still frame may take up to 1 ms where one that builds all texts takes 10 ms.
    goals.RatioAtMost("StillFrame", "FrameThatBuildsAllTexts", 0.1);
    return goals.ExitCode();
}
