/*
 * Plays timed input from a text. The constructor turns each line into a step, a time and a
 * function that already holds its gesture, and sorts the steps. Play() runs those that are due and
 * moves _next past them, so each runs once. Pixels are worked out only then, with the screen size
 * of that moment.
 */
#include "Input/InputScript.h"

#include "Input/Input.h"
#include "Records/Record.h"

#include <algorithm>
#include <fstream>

#include <fmt/format.h>

namespace {

using Place = std::array<float, 2>;

struct Line {
    std::optional<double> At;
    std::optional<Place> Tap, Down, Move, Up;
    int Finger = 0;
    std::optional<std::string> Key;
};

// Turns y over, as Input counts from the lower left: [0.5, 0.25] on a screen of 800 by 600 becomes
// (400, 450).
Vector2 ToPixels(Place place, Vector2 screen) { return {place[0] * screen.x, (1 - place[1]) * screen.y}; }

// If a line has several gestures, the first one checked here wins and the others are ignored.
std::function<void(Vector2, Input&)> Read(const Line& line) {
    if (!line.At) throw std::runtime_error("\"at\" is missing");
    if (line.Key) {
        return [key = *line.Key](Vector2, Input& input) {
            input.KeyDown(key);
            input.KeyUp(key);
        };
    }
    // Calls the given methods in order at one place. A tap queues down and up together, and Input
    // spreads them over two frames.
    const auto finger = [id = line.Finger](Place place, auto... actions) {
        return [=](Vector2 screen, Input& input) { ((input.*actions)(id, ToPixels(place, screen)), ...); };
    };
    if (line.Tap) return finger(*line.Tap, &Input::FingerDown, &Input::FingerUp);
    if (line.Down) return finger(*line.Down, &Input::FingerDown);
    if (line.Move) return finger(*line.Move, &Input::FingerMove);
    if (line.Up) return finger(*line.Up, &Input::FingerUp);
    throw std::runtime_error("expected one of \"tap\", \"down\", \"move\", \"up\" and \"key\"");
}

}  // namespace

InputScript InputScript::FromFile(const std::filesystem::path& file) {
    std::ifstream text(file);
    if (!text) throw std::runtime_error(file.string() + ": can't be read");
    return {text, file.string()};
}

InputScript::InputScript(std::istream& text, const std::string& name) {
    int number = 0;
    for (std::string line; std::getline(text, line);) {
        ++number;
        if (line.find_first_not_of(" \t\r") == std::string::npos) continue;
        try {
            const auto read = ReadRecord<Line>(line);
            // Read() throws if the time is missing, so the 0 never ends up in a step.
            _steps.push_back({read.At.value_or(0), Read(read)});
        } catch (const std::exception& error) { throw std::runtime_error(fmt::format("{}:{}: {}", name, number, error.what())); }
    }
    // Stable, so that lines with equal times play in the order in which they were written.
    std::ranges::stable_sort(_steps, {}, &Step::At);
}

void InputScript::Play(double time, Vector2 screen, Input& input) {
    for (; !IsOver() && _steps[_next].At <= time; ++_next) _steps[_next].Do(screen, input);
}
