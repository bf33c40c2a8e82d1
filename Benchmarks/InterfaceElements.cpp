// A large interface of which nothing, one leaf, or everything is new.
#include "Assets/Assets.h"
#include "CountAllocations.h"
#include "Display/Display.h"
#include "Display/Material.h"
#include "Elements/DocumentPainter.h"
#include "Elements/ElementImages.h"
#include "Elements/LabelElement.h"
#include "Elements/Panel.h"
#include "Elements/StyleSheet.h"
#include "Goals.h"
#include "Text/TextEngine.h"

namespace {

// The order of the members matters: the images are built from the files and the panel from the
// text engine, so those come first and are destroyed last.
struct Interface {
    Assets Files;
    TextEngine Text;
    ElementImages Images{Files};
    Panel Surface{Text};
    DocumentPainter Painter;
    double Now = 0;
    // Counts on over all calls of Fill, which keeps the texts distinct even when an interface is
    // filled again.
    int Texts = 0;

    Interface() {
        Surface.SetSize({400, 800}, 2);
        Surface.Top().AddClass("theme-light");
        Surface.Top().AddSheet(Files.Load<StyleSheet>("Styles/Tokens.css"));
        Surface.Top().AddSheet(StyleSheet::Parse(".marked { color: #ff0000; }", "Benchmark.css"));
    }
    // Cards with a title and two lines each. No text comes twice, so the cache of layouts hides nothing.
    std::shared_ptr<Element> Fill(int count) {
        auto root = std::make_shared<Element>();
        // The count is of elements without the root, four to a card: the card itself and its three
        // labels. So 200 gives 50 cards, and 2000 gives 500.
        for (int i = 0; i < count; i += 4) {
            const auto card = root->AddNew();
            card->AddClass("card-body");
            for (const auto* style : {"text-h2", "text-paragraph", "text-caption1"})
                card->AddNew<LabelElement>("Tortilla " + std::to_string(++Texts))->AddClass(style);
        }
        Surface.Top().Add(root);
        return root;
    }
    void Frame(Element& root) {
        // The update comes before the painting, so that the painter sees this frame's styles and
        // layout. Time moves on by a sixtieth of a second, whatever the frame really took.
        Surface.Update(Now += 1.0 / 60);
        Painter.Paint(root, Images);
    }
};

void NothingChanges(benchmark::State& state) {
    Interface interface;
    const auto root = interface.Fill(int(state.range(0)));
    // The first frame does all the work of a new interface. It stays out of both the time and the
    // count of allocations.
    interface.Frame(*root);
    const long before = allocations;
    for (auto _ : state) interface.Frame(*root);
    state.counters["allocations"] = double(allocations - before) / double(state.iterations());
}
BENCHMARK(NothingChanges)->Arg(200)->Arg(2000);

// Another color touches the leaf alone; another size also moves what lies below it.
void OneLeafChanges(benchmark::State& state, const char* className) {
    Interface interface;
    const auto root = interface.Fill(int(state.range(0)));
    // The second label of the eighth card, which is the one with "text-paragraph". There have to
    // be at least 32 elements for it to exist.
    const auto leaf = root->InnerChildren()[7]->InnerChildren()[1];
    interface.Frame(*root);
    bool isOn = false;
    for (auto _ : state) {
        // On in one frame and off in the next, so that every measured frame has a real change.
        leaf->EnableClass(className, isOn = !isOn);
        interface.Frame(*root);
    }
}
BENCHMARK_CAPTURE(OneLeafChanges, Color, "marked")->Arg(200)->Arg(2000);
BENCHMARK_CAPTURE(OneLeafChanges, Size, "text-caption1")->Arg(200)->Arg(2000);

// Moved by a transform, as a marker that follows somebody.
void OneLeafMoves(benchmark::State& state) {
    Interface interface;
    const auto root = interface.Fill(int(state.range(0)));
    const auto leaf = root->InnerChildren()[7]->InnerChildren()[1];
    interface.Frame(*root);
    float x = 0;
    for (auto _ : state) {
        // A new place each time, 1, 2, 3 and so on, since setting the same value again would
        // change nothing.
        leaf->Set<&Style::Translate>(Vector2(++x, 0));
        interface.Frame(*root);
    }
}
BENCHMARK(OneLeafMoves)->Arg(200)->Arg(2000);

void Opening(benchmark::State& state) {
    Interface interface;
    for (auto _ : state) {
        const auto root = interface.Fill(int(state.range(0)));
        interface.Frame(*root);
        // Without this the panel would keep every earlier tree, and each round would have more to
        // update than the last.
        root->RemoveFromParent();
    }
    // A result of 1 means one layout for each label that was made.
    state.counters["layouts per text"] = double(interface.Text.LayoutsMade()) / interface.Texts;
}
BENCHMARK(Opening)->Arg(200)->Arg(2000)->Unit(benchmark::kMillisecond);

// Ten times the letters should take about ten times as long.
void OneLongWord(benchmark::State& state) {
    TextEngine text;
    std::string word(std::size_t(state.range(0)), 'm');
    float width = 200;
    // The width grows a little with each call, from 200.001 to 200.002 and on, so that no earlier
    // measurement has the answer.
    for (auto _ : state) benchmark::DoNotOptimize(text.Measure(word, {}, width += 0.001f));
}
BENCHMARK(OneLongWord)->Arg(2500)->Arg(25000)->Unit(benchmark::kMillisecond);

}  // namespace

int main(int count, char** arguments) {
    Goals goals(count, arguments);
    // The names include the argument. A name that wasn't measured yields NAN, which misses the
    // goal. If opening takes 20 ms, an unchanged frame may take 0.02 ms.
    goals.RatioAtMost("NothingChanges/2000", "Opening/2000", 0.001);
    goals.RatioAtMost("OneLeafChanges/Color/2000", "Opening/2000", 0.05);
    goals.RatioAtMost("OneLeafMoves/2000", "Opening/2000", 0.05);
    return goals.ExitCode();
}
