#pragma once
#include "Host/HostAction.h"
#include "Maths/Vector.h"
#include "Records/JsonForm.h"
#include "Server/BackendMood.h"

#include <optional>

// What a line acts on: "buy-button" or [0.5, 0.25].
struct InputTarget {
    std::string Word;              // a name, a text, a class or an id
    std::optional<Vector2> Place;  // fractions of the screen from its top left corner
};

template <>
struct JsonForm<InputTarget> {
    static void Read(const Json& json, InputTarget& target, const JsonPlace& place);
    static Json Write(const InputTarget& target, Dialect dialect);
};

// One line of a script; docs/playing.md explains them. It has one action, and what goes with that.
struct InputLine {
    // Throws std::runtime_error for what isn't such a line.
    static InputLine Parse(std::string_view text);

    std::optional<InputTarget> Tap, Press, Drag, Down, Move, Up;
    std::optional<std::string> Key, Choose, Say, Until, Gone, Picture, Microphone;
    std::optional<double> Wait;
    std::optional<HostAction> Host;
    std::optional<BackendMood> Backend;
    std::optional<bool> Look;

    std::optional<double> At;  // seconds since the activity was entered; without it, after the line before
    std::optional<InputTarget> To;
    std::optional<double> Seconds;
    int Finger = 0;
    double Within = 60;
};
