// 10,000 running tweens take at most three times as long as applying the same eases in a plain loop; parked ones take nothing.
#include "Goals.h"
#include "Tweens/Tweens.h"

namespace {

constexpr int Count = 10'000;
// The tweens last 1 second and start at 0.3, so the remaining 0.7 would take 700,000 of these
// frames.
constexpr double FrameSeconds = 1e-6;  // so that none of them ends

// Goes through the eases in turn and starts over after InOutBounce, so the loop and the tweens
// have the same mix.
Ease EaseOf(int index) { return static_cast<Ease>(index % (static_cast<int>(Ease::InOutBounce) + 1)); }

void PlainLoop(benchmark::State& state) {
    std::vector<float> values(Count);
    float time = 0;
    for (auto _ : state) {
        time += static_cast<float>(FrameSeconds);
        // The same work as for the tweens: from 1 to 2, beginning at 0.3.
        for (int i = 0; i < Count; ++i) values[i] = Mix(1.0f, 2.0f, Eased(EaseOf(i), 0.3f + time));
        benchmark::DoNotOptimize(values.data());
    }
}
BENCHMARK(PlainLoop);

void Run(benchmark::State& state, bool areParked) {
    Loop loop;
    const auto tweens = MakeAlone<Tweens>(loop);
    std::vector<float> values(Count);
    std::vector<Tween> all;
    for (int i = 0; i < Count; ++i) {
        all.push_back(tweens->Play(*tweens, 1.0f, 2.0f, 1, [&values, i](float value) { values[i] = value; }, EaseOf(i)));
        all.back().SetPosition(0.3);
        // A parked tween is still there, but at speed 0 its value never moves.
        all.back().SetSpeed(areParked ? 0 : 1);
    }
    // The first step after the setup isn't timed.
    loop.Step(FrameSeconds);
    for (auto _ : state) loop.Step(FrameSeconds);
}
void Running(benchmark::State& state) { Run(state, false); }
void Parked(benchmark::State& state) { Run(state, true); }
// A fixed number, which moves the tweens by only 0.002 seconds.
BENCHMARK(Running)->Iterations(2000);
BENCHMARK(Parked);

}  // namespace

int main(int count, char** arguments) {
    Goals goals(count, arguments);
    goals.RatioAtMost("Running", "PlainLoop", 3);
    goals.RatioAtMost("Parked", "PlainLoop", 0.01);
    return goals.ExitCode();
}
