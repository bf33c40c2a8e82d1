/*
 * Takes one run from its options to its exit code: pictures are queued, then the script file or
 * standard input is played, then the rest of the run. The player owns the frame loop, so the end
 * of the run is checked in a hook that it calls before each frame. That check throws, which ends
 * even a line that is still waiting, and Play turns Over into exit code 0.
 */
#include "Script/HostRun.h"

#include "Loop/Clocks.h"

#include <fstream>

#include <fmt/format.h>

namespace {

constexpr double LongestStartSeconds = 60;

bool IsBlank(const std::string& line) { return line.find_first_not_of(" \t\r") == line.npos; }

}  // namespace

HostRun::HostRun(const HostOptions& options, std::istream& standardInput, HostApp::Output output)
    : _options(options), _standardInput(standardInput), _host(options, std::move(output)) {
    // Over isn't derived from std::exception, so the handlers for failed lines let it through to
    // Play.
    _player.BeforeFrame = [this] { CheckEnd(); };
}

int HostRun::Play() try {
    for (const auto& [at, file] : _options.Pictures) _player.Play({.Picture = file, .At = at});
    if (_options.InputFile == "-") {
        PlayInteractively();
    } else if (!_options.InputFile.empty()) {
        ReadScript();
        // A failed line of a file ends the run with 1, without playing the rest.
        if (!PlayScript()) return 1;
    }
    PlayRest();
    return 0;
} catch (const Over&) { return 0; }

// The whole file first, so that a mistake in its last line doesn't show only after minutes.
void HostRun::ReadScript() {
    std::ifstream file(_options.InputFile);
    if (!file) throw std::runtime_error(_options.InputFile + ": can't be read");
    std::string text;
    for (int number = 1; std::getline(file, text); ++number) try {
            if (IsBlank(text)) continue;
            const auto line = InputLine::Parse(text);
            // A line with a time goes straight to the player's queue, which doesn't launch
            // anything yet. The others are kept under their line numbers, which gives both their
            // order and the number to report on failure.
            line.At ? _player.Play(line) : void(_script.emplace(number, line));
        } catch (const std::runtime_error& error) {
            throw std::runtime_error(fmt::format("{}:{}: {}", _options.InputFile, number, error.what()));
        }
}

bool HostRun::PlayScript() {
    for (const auto& [number, line] : _script) try {
            _player.Play(line);
        } catch (const std::runtime_error& error) {
            fmt::print(stderr, "{}:{}: {}\n", _options.InputFile, number, error.what());
            // The failure goes out twice: as text on stderr, and as a JSON line with what is on
            // screen at that moment.
            ReportFailure(number, error.what());
            return false;
        }
    return true;
}

void HostRun::PlayInteractively() {
    std::string text;
    // Unlike in a file, a failed line is reported and the next one is read. Blank lines are
    // skipped but counted, so the numbers match the input.
    for (int number = 1; std::getline(_standardInput, text); ++number) try {
            if (!IsBlank(text)) _player.Play(InputLine::Parse(text));
        } catch (const std::runtime_error& error) { ReportFailure(number, error.what()); }
}

void HostRun::ReportFailure(int number, const std::string& reason) {
    _host.App().Print({{"failed", Json::Object{{"line", number}, {"reason", reason}}}, {"look", _player.Look()}});
}

// Without a window and a time to end, the run lasts as long as there is something to wait for.
void HostRun::PlayRest() {
    _player.Launch();
    // This loop has no exit of its own: it ends when CheckEnd throws, because the window was
    // closed or the time is up.
    if (!_options.IsHeadless || _options.Seconds)
        while (true) _player.Step();
    // Here the run ends with its last untimed line. A file with nothing but timed lines leaves
    // _script empty, so that run goes on below until the app is idle.
    if (!_script.empty() || _options.InputFile == "-") return;
    if (!_host.App().ActivityTime()) throw std::runtime_error("The activity gave up before it was entered");
    // With pictures and no input, the run ends once the queue is empty, even if the app is still
    // busy.
    const bool waitsForPictures = _options.InputFile.empty() && !_options.Pictures.empty();
    while (waitsForPictures ? _player.HasLinesAhead() : !_host.App().IsIdle()) _player.Step();
}

void HostRun::CheckEnd() const {
    if (_host.IsClosed()) throw Over();
    if (!_options.Seconds) return;
    const auto time = _host.App().ActivityTime();
    // The limit counts from when the activity was entered, not from the start of the program.
    // Until then there is no such time, so the app's own clock bounds the wait below.
    if (time && Clocks::HasReached(*_options.Seconds, *time)) throw Over();
    if (!time && _host.App().Now() > LongestStartSeconds) throw std::runtime_error("No activity was entered within a minute");
}
