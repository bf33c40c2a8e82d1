// Publishing to eight subscribers takes at most three times as long as eight virtual calls.
#include "Goals.h"
#include "Loop/Loop.h"
#include "Messaging/MessageChannel.h"

#include <array>
#include <memory>

namespace {

// Both benchmarks add to the same kind of object, so they differ only in how the call gets there.
// It is Living because a subscription needs such an owner.
struct Adder : Living {
    virtual ~Adder() = default;
    virtual void Add(const int& number) { Sum += number; }
    int Sum = 0;
};

void VirtualCalls(benchmark::State& state) {
    std::array<std::unique_ptr<Adder>, 8> adders;
    for (auto& adder : adders) adder = std::make_unique<Adder>();
    for (auto _ : state) {
        for (const auto& adder : adders) {
            auto* callee = adder.get();
            benchmark::DoNotOptimize(callee);  // or the compiler calls it directly
            callee->Add(1);
        }
    }
}
BENCHMARK(VirtualCalls);

void Publish(benchmark::State& state) {
    // Declared before the channel and so destroyed after it: the handlers hold plain pointers to
    // these adders.
    std::array<std::unique_ptr<Adder>, 8> adders;
    MessageChannel<int> channel;
    for (auto& adder : adders) {
        adder = std::make_unique<Adder>();
        channel.Subscribe(*adder, [callee = adder.get()](const int& number) { callee->Sum += number; });
    }
    IPublisher<int>* publisher = &channel;
    for (auto _ : state) {
        // Hides which channel the pointer refers to, so that the compiler can't replace the call
        // through the interface with a direct one.
        benchmark::DoNotOptimize(publisher);
        publisher->Publish(1);
    }
}
BENCHMARK(Publish);

}  // namespace

int main(int count, char** arguments) {
    Goals goals(count, arguments);
    // Each side reaches eight adders per iteration, so the two times compare directly: 10 ns of
    // virtual calls allow 30 ns.
    goals.RatioAtMost("Publish", "VirtualCalls", 3);
    return goals.ExitCode();
}
