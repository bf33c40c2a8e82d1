// A frame with 10,000 components that have no per-frame callback takes at most twice the time of an empty frame.
#include "Goals.h"
#include "Runtime/Engine.h"

namespace {

struct Idle : Component {};

void EmptyFrame(benchmark::State& state) {
    Engine engine;
    for (auto _ : state) engine.Step();
}
BENCHMARK(EmptyFrame);

void FrameWithIdleComponents(benchmark::State& state) {
    Engine engine;
    for (int i = 0; i < 10'000; ++i) engine.Get<Scenes>().Create("Idle").Add<Idle>();
    // One frame ahead of the measurement, so that what new components cost only once isn't timed.
    engine.Step();
    for (auto _ : state) engine.Step();
}
BENCHMARK(FrameWithIdleComponents);

// No goal rests on this one. Its time is printed beside the others, to show what 10,000 components
// cost when each does have a callback.
void FrameWithUpdatedComponents(benchmark::State& state) {
    struct Updated : Component, IUpdate {
        void Update() override { benchmark::DoNotOptimize(this); }
    };
    Engine engine;
    for (int i = 0; i < 10'000; ++i) engine.Get<Scenes>().Create("Updated").Add<Updated>();
    engine.Step();
    for (auto _ : state) engine.Step();
}
BENCHMARK(FrameWithUpdatedComponents);

}  // namespace

int main(int count, char** arguments) {
    Goals goals(count, arguments);
    // If an empty frame takes 2 µs, the one with idle components may take 4 µs.
    goals.RatioAtMost("FrameWithIdleComponents", "EmptyFrame", 2);
    return goals.ExitCode();
}
