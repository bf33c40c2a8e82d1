#include "Server/LocalBackend.h"

#include <algorithm>
#include <charconv>
#include <csignal>
#include <cstdio>
#include <exception>
#include <map>

#include <fmt/format.h>

namespace {

constexpr const char* Usage = R"(The app's backend, played on this machine.

  ./run backend [options]
    --learner ID:TOKEN  lets this learner in; repeatable
    --from NAME         the progress of a learner who has none yet: new, regular or veteran
    --data FOLDER       keeps progress there; otherwise it is forgotten at the end
    --days N            the date is N days ahead
    --port P            listens there instead of on 8642
)";

struct Options {
    BackendSettings Settings{.Port = 8642};
    std::map<std::int64_t, std::string> Tokens;  // by learner
};

std::int64_t ReadNumber(std::string_view text, std::int64_t least, std::int64_t most) {
    std::int64_t number = 0;
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    if (error != std::errc() || end != text.data() + text.size() || number < least || number > most)
        throw std::invalid_argument(fmt::format("wants a whole number from {} to {}, not \"{}\"", least, most, text));
    return number;
}

void ReadOption(Options& options, std::string_view name, const std::string& value) {
    BackendSettings& settings = options.Settings;
    if (name == "--port") {
        settings.Port = int(ReadNumber(value, 1, 65'535));
    } else if (name == "--days") {
        settings.DaysAhead = int(ReadNumber(value, 0, 36'500));
    } else if (name == "--data") {
        if (value.empty()) throw std::invalid_argument("wants a folder");
        settings.Progress = absolute(std::filesystem::path(value)) / "data" / "Backend";
    } else if (name == "--from") {
        if (!exists(settings.Content / "Progress" / (value + ".json")))
            throw std::invalid_argument("wants new, regular or veteran, not \"" + value + '"');
        settings.From = value;
    } else if (name == "--learner") {
        const auto colon = std::min(value.find(':'), value.size());
        if (colon + 1 >= value.size()) throw std::invalid_argument("wants ID:TOKEN, such as 7:secret");
        options.Tokens[ReadNumber(value.substr(0, colon), 1, INT64_MAX)] = value.substr(colon + 1);
    } else {
        throw std::invalid_argument("is unknown");
    }
}

Options ReadOptions(const std::vector<std::string>& words) {
    Options options;
    for (std::size_t i = 0; i < words.size(); i += 2) try {
            ReadOption(options, words[i], i + 1 == words.size() ? "" : words[i + 1]);
        } catch (const std::invalid_argument& error) { throw std::invalid_argument(words[i] + ' ' + error.what()); }
    return options;
}

void RunUntilStopped(const Options& options) {
    sigset_t ends;
    sigemptyset(&ends);
    sigaddset(&ends, SIGINT);
    sigaddset(&ends, SIGTERM);
    pthread_sigmask(SIG_BLOCK, &ends, nullptr);  // before the threads of the backend, which inherit it

    LocalBackend backend(options.Settings);
    for (const auto& [id, token] : options.Tokens) backend.GetLearners().Add(id, token);
    fmt::print(stderr, "The backend listens on {}\n", backend.HttpOrigin());
    int ending = 0;
    sigwait(&ends, &ending);
}

}  // namespace

int main(int count, char** arguments) try {
    const std::vector<std::string> words(arguments + 1, arguments + count);
    if (std::ranges::find(words, "--help") != words.end()) {
        std::fputs(Usage, stdout);
        return 0;
    }
    RunUntilStopped(ReadOptions(words));
    return 0;
} catch (const std::invalid_argument& error) {
    std::fprintf(stderr, "%s\n\n%s", error.what(), Usage);
    return 2;
} catch (const std::exception& error) {
    std::fprintf(stderr, "The backend ended: %s\n", error.what());
    return 1;
}
