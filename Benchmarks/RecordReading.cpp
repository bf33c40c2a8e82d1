// Reading a megabyte of JSON into records takes at most twice the time of parsing it alone.
#include "Goals.h"
#include "Records/Record.h"

namespace {

struct Word {
    std::string Text;
    std::string Translation;
    std::optional<std::string> Romanization;
    int Occurrence = 1;
    bool IsNew = false;
};
struct Line {
    std::int64_t Id = 0;
    std::string Speaker;
    std::string VoiceUrl;
    double Seconds = 0;
    std::vector<Word> Words;
};

// Built at the first call and then kept, so both benchmarks read the very same text: 1800 lines of
// five words each, 9000 words in all.
const std::string& Megabyte() {
    static const std::string text = [] {
        std::vector<Line> lines;
        for (int i = 0; i < 1800; ++i) {
            Line line{i, "Sollo", "https://voices.example/lines/" + std::to_string(i) + ".ogg", 1.25 * i, {}};
            // The words vary a little: Occurrence runs from 0 to 4, only the fourth word is new,
            // and none has a romanization.
            for (int word = 0; word < 5; ++word)
                line.Words.push_back({"manzana", "apple, the fruit of a tree", {}, word, word == 3});
            lines.push_back(std::move(line));
        }
        return WriteRecord(lines);
    }();
    return text;
}

void ParseAlone(benchmark::State& state) {
    for (auto _ : state) benchmark::DoNotOptimize(Json::Parse(Megabyte()));
    // The total over all iterations, from which the library works out the bytes per second.
    state.SetBytesProcessed(state.iterations() * std::int64_t(Megabyte().size()));
}
BENCHMARK(ParseAlone);

void ReadIntoRecords(benchmark::State& state) {
    // Starts from the text as well, not from parsed JSON. The goal of 2 therefore leaves as much
    // time again for filling the records as parsing takes alone.
    for (auto _ : state) benchmark::DoNotOptimize(ReadRecord<std::vector<Line>>(Megabyte(), Dialect::Backend));
    state.SetBytesProcessed(state.iterations() * std::int64_t(Megabyte().size()));
}
BENCHMARK(ReadIntoRecords);

}  // namespace

int main(int count, char** arguments) {
    Goals goals(count, arguments);
    goals.RatioAtMost("ReadIntoRecords", "ParseAlone", 2);
    return goals.ExitCode();
}
