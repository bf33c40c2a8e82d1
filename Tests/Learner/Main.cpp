/*
 * Turns the command line into a LearnerRun and its outcome into an exit code: 0 if nothing was
 * found, 1 after a finding or another exception during the run, 2 for words that can't be read.
 * Options unknown here are handed on to HostOptions. The diary collects entries during the run,
 * and its end is printed when something is found.
 */
#include "LearnerRun.h"

#include <array>

#include <fmt/ranges.h>

namespace {

constexpr const char* Usage = R"(Plays the town without a person, and checks it meanwhile. See docs/playing.md.

  Learner diligent SEED [options]   the tutorial and a week, by the answer keys
  Learner restless SEED [options]   anything at any time; the seed also chooses the progress, the day and the screen
    --silent         the diligent learner can't use the microphone
    --faulty         the backend is slow, fails and cuts connections now and then
    --for N          so many days of the diligent learner, or seconds of the restless one
    --keep FOLDER    leaves the whole diary of the run there, and a picture of a finding
  and the options of ./run, such as --from, --days and --size.
)";

constexpr std::size_t EntriesToPrint = 60, LongestEntry = 200;

// Each of the 3 x 3 x 2 x 2 beginnings comes once in 36 seeds.
std::vector<std::string> RestlessBeginning(std::uint64_t seed) {
    // Each divisor is the product of the counts before it, so the choices vary independently. Seed
    // 23 gives veteran (23 % 3 = 2), 1 day (7 % 3), 270x540 (2 % 2 = 0) and iphone with its safe
    // areas (23 / 18 = 1).
    return {"--from",        std::array{"new", "regular", "veteran"}[seed % 3],
            "--days",        std::to_string(seed / 3 % 3),
            "--size",        seed / 9 % 2 ? "512x384" : "270x540",
            "--platform",    seed / 18 % 2 ? "iphone" : "android",
            "--safe-top",    seed / 18 % 2 ? "30" : "0",
            "--safe-bottom", seed / 18 % 2 ? "20" : "0"};
}

// The later of two options counts.
LearnerRun::Options ReadOptions(const std::vector<std::string>& words, std::string& keptAs) {
    if (words.size() < 2 || (words[0] != "diligent" && words[0] != "restless")) throw std::invalid_argument("Which learner?");
    LearnerRun::Options options{.IsRestless = words[0] == "restless"};
    // The order sets the precedence: these defaults, then the beginning from the seed, then what
    // the user typed.
    std::vector<std::string> host{"--headless", "--seed", words[1], "--from", "new", "--size", "270x540"};
    if (options.IsRestless) std::ranges::copy(RestlessBeginning(std::stoull(words[1])), std::back_inserter(host));
    // A missing value makes at() throw out_of_range, and a word that isn't a number makes stoi
    // throw invalid_argument. Both are logic errors, so main answers them with the usage.
    for (std::size_t i = 2; i < words.size(); ++i) {
        if (words[i] == "--faulty")
            options.IsBackendFaulty = true;
        else if (words[i] == "--silent")
            options.IsSilent = true;
        else if (words[i] == "--for")
            options.Seconds = options.Days = std::stoi(words.at(++i));
        else if (words[i] == "--keep")
            keptAs = words.at(++i) + '/' + words[0] + '-' + words[1];
        else
            host.push_back(words[i]);
    }
    if (!keptAs.empty()) options.Picture = keptAs + ".png";
    options.Host = HostOptions::Parse(host);
    return options;
}

void PrintEnd(const std::vector<std::string>& entries) {
    // The min keeps the unsigned subtraction from wrapping: 100 entries start at 40, and 10
    // entries at 0.
    for (std::size_t i = entries.size() - std::min(entries.size(), EntriesToPrint); i < entries.size(); ++i)
        fmt::print("{}\n", entries[i].substr(0, LongestEntry));
}

}  // namespace

int main(int count, char** arguments) {
    const std::vector<std::string> words(arguments + 1, arguments + count);
    LearnerRun::Options options;
    std::string keptAs;
    try {
        options = ReadOptions(words, keptAs);
    } catch (const std::logic_error& error) {
        fmt::print(stderr, "{}\n\n{}", error.what(), Usage);
        return 2;
    }

    // Declared outside the try block because its entries are still needed after the run has been
    // destroyed by an exception.
    Diary diary(keptAs.empty() ? "" : keptAs + ".txt");
    try {
        LearnerRun(options, diary).Play();
        return 0;
    } catch (const std::exception& finding) {
        PrintEnd(diary.Entries());
        fmt::print("FOUND by \"{}\": {}\n", fmt::join(words, " "), finding.what());
        return 1;
    }
}
