/*
 * Turns the command line into HostOptions. Parse walks the words once and hands those with two
 * dashes to ReadOption, which looks the name up in a table of small readers. A reader fetches its
 * value through a callback that moves Parse's own index, so the table needn't say which options
 * take one. Bad input is thrown as std::invalid_argument by the reader that meets it, and
 * ReadOption puts the option's name in front, which is why the messages begin with "wants" or
 * "isn't".
 */
#include "Host/HostOptions.h"

#include "Host/HostedActivity.h"

#include <algorithm>
#include <charconv>
#include <functional>
#include <map>

#include <fmt/ranges.h>

// Kept by hand beside the table in ReadOption: an option with two dashes that is named only here
// is refused.
const char* const HostOptions::Usage = R"(Plays an activity, with the host app's part taken by this program.

  ./run [world|chess|chest|gallery] [options]
    --size 540x1080       the screen in pixels
    --safe-top PIXELS     what the device covers at the top, as with a camera
    --safe-bottom PIXELS  and at the bottom, as with a bar for gestures
    --safe-left PIXELS    and at the left, as on a phone held sideways
    --safe-right PIXELS   and at the right
    --dark                begins with the dark theme
    --payload JSON        what the activity is started with
    --from NAME           begins from prepared progress and keeps nothing: new, regular or veteran
    --data FOLDER         keeps progress, preferences and caches there instead of in your own folders
    --days N              the local backend's date is N days ahead
    --seed N              seeds every random generator
    --platform iphone     what the module is told it runs on; android otherwise
    --log all             shows every log record, not only warnings and errors

    --headless            has no window, and doesn't wait for the clock
    --seconds S           ends S seconds after the activity was entered
    --input FILE          plays a script, one JSON object a line; - is standard input. See docs/playing.md
    --picture S:FILE.png  saves what is seen S seconds after the activity was entered; repeatable
    -NAME [VALUE]         for the module itself

  Keys: F1 theme, F2 end, F3 start, F4 pause, F5 next activity, F12 debug panel. In chess the arrow keys browse the game.

  ./run talk NAME         a conversation of the town, in the terminal
  ./run backend           only the local backend
  ./run bench [NAME]      the benchmarks, each result beside its goal
)";

namespace {

template <class Number>
Number ReadNumber(std::string_view text, std::string_view wanted, Number least = 0, Number most = 1'000'000) {
    Number number = 0;
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    // The whole text must be the number: from_chars skips no leading space and stops at the first
    // odd character, so "12px", " 12" and "" all fail. The range is asked in the negative so that
    // a NaN, which from_chars can read into a double, fails too.
    if (error != std::errc() || end != text.data() + text.size() || !(number >= least && number <= most))
        throw std::invalid_argument(fmt::format("wants {}, not \"{}\"", wanted, text));
    return number;
}

std::string ReadChoice(const std::string& text, const std::vector<std::string_view>& choices) {
    if (std::ranges::find(choices, text) != choices.end()) return text;
    throw std::invalid_argument(fmt::format("wants {}, not \"{}\"", fmt::join(choices, " or "), text));
}

glm::ivec2 ReadSize(std::string_view text) {
    // Splits at the first x: "540x1080" gives 540 and 1080, while "540x1080x2" leaves "1080x2" for
    // the second side, which ReadNumber refuses.
    const auto cross = text.find('x');
    if (cross == text.npos) throw std::invalid_argument("wants WIDTHxHEIGHT");
    const auto side = [](std::string_view digits) { return ReadNumber<int>(digits, "sides of 16 to 8192 pixels", 16, 8192); };
    return {side(text.substr(0, cross)), side(text.substr(cross + 1))};
}

int ReadPixels(std::string_view text) { return ReadNumber<int>(text, "0 to 1000 pixels", 0, 1000); }

HostOptions::Picture ReadPicture(const std::string& text) {
    // Splits at the first colon, so the file name may hold more of them: "2.5:a:b.png" means
    // "a:b.png" at 2.5 seconds. An empty name is refused here, an empty time by ReadNumber.
    const auto colon = text.find(':');
    if (colon == text.npos || colon + 1 == text.size()) throw std::invalid_argument("wants S:FILE.png");
    return {ReadNumber<double>(text.substr(0, colon), "seconds"), text.substr(colon + 1)};
}

Json ReadPayload(const std::string& text) {
    try {
        // A JsonError is passed on as the type that Parse promises and that ReadOption puts the
        // name before.
        return Json::Parse(text);
    } catch (const JsonError& error) { throw std::invalid_argument(std::string("isn't JSON: ") + error.what()); }
}

EngioPlatform ReadPlatform(const std::string& text) {
    // ReadChoice has thrown for other words, so what isn't "iphone" is "android".
    return ReadChoice(text, {"android", "iphone"}) == "iphone" ? EngioPlatform::IPhone : EngioPlatform::Android;
}

void ReadOption(HostOptions& options, const std::string& name, const std::function<const std::string&()>& value) {
    // Built anew for each option, since the lambdas refer to this call's options and value.
    // Building it reads nothing: only the reader found below runs, and it should call value()
    // once, because each call takes another word.
    const std::map<std::string_view, std::function<void()>> readers{
        {"--help", [&] { options.WantsHelp = true; }},
        {"--headless", [&] { options.IsHeadless = options.IsSilent = true; }},
        {"--dark", [&] { options.IsDark = true; }},
        {"--size", [&] { options.Size = ReadSize(value()); }},
        {"--safe-top", [&] { options.SafeInsets.Top = ReadPixels(value()); }},
        {"--safe-bottom", [&] { options.SafeInsets.Bottom = ReadPixels(value()); }},
        {"--safe-left", [&] { options.SafeInsets.Left = ReadPixels(value()); }},
        {"--safe-right", [&] { options.SafeInsets.Right = ReadPixels(value()); }},
        {"--payload", [&] { options.Payload = ReadPayload(value()); }},
        {"--platform", [&] { options.Platform = ReadPlatform(value()); }},
        {"--log", [&] { options.LogsAll = ReadChoice(value(), {"all", "warnings"}) == "all"; }},
        {"--seconds", [&] { options.Seconds = ReadNumber<double>(value(), "seconds"); }},
        {"--input", [&] { options.InputFile = value(); }},
        {"--picture", [&] { options.Pictures.push_back(ReadPicture(value())); }},
        {"--seed", [&] { options.Seed = ReadNumber<std::uint64_t>(value(), "a whole number", 0, UINT64_MAX); }},
        {"--from", [&] { options.From = ReadChoice(value(), {"new", "regular", "veteran"}); }},
        {"--data", [&] { options.DataFolder = value(); }},
        {"--days", [&] { options.DaysAhead = ReadNumber<int>(value(), "a number of days", 0, 36'500); }},
    };
    const auto reader = readers.find(name);
    if (reader == readers.end()) throw std::invalid_argument("There is no option " + name);
    try {
        // For "--days -1" the user reads: --days wants a number of days, not "-1".
        reader->second();
    } catch (const std::invalid_argument& error) { throw std::invalid_argument(name + " " + error.what()); }
}

}  // namespace

// A plain word names the activity, and the last one wins, until a word with a single dash is met;
// from then on plain words belong to the module. So "chess -speed 2" plays chess and passes on
// "-speed" and "2", while "-speed 2 chess" passes on all three and stays with "world". Options
// with two dashes are read in either place.
HostOptions HostOptions::Parse(const std::vector<std::string>& arguments) {
    HostOptions options;
    for (std::size_t i = 0; i < arguments.size(); ++i) {
        const std::string& argument = arguments[i];
        const auto value = [&]() -> const std::string& {
            // Moves the loop's index, so the loop goes on behind the value. Whatever follows is
            // taken: "--data --dark" means a folder called "--dark", and the theme stays light.
            if (++i == arguments.size()) throw std::invalid_argument("wants a value");
            return arguments[i];
        };
        if (argument.starts_with("--"))
            ReadOption(options, argument, value);
        else if (argument.starts_with('-') || !options.ModuleArguments.empty())
            options.ModuleArguments.push_back(argument);
        else
            options.Activity = argument;
    }
    // Asked after the last word, since a later one may still replace the name.
    if (!HostedActivity::Find(options.Activity)) throw std::invalid_argument("There is no activity \"" + options.Activity + '"');
    return options;
}
