#pragma once
#include "Maths/Vector.h"

#include <filesystem>
#include <functional>
#include <istream>
#include <string>
#include <vector>

class Input;

// Fingers and keys played from a text, one JSON object a line:
//
//     {"at": 1.5, "tap": [0.5, 0.25]}
//     {"at": 2, "down": [0.2, 0.8], "finger": 1}      then "move" and "up"
//     {"at": 3, "key": "escape"}
//
// Times are in seconds, places are fractions of the screen from its top left corner.
class InputScript {
public:
    static InputScript FromFile(const std::filesystem::path& file);
    // An error names the text and the line.
    InputScript(std::istream& text, const std::string& name);

    // Hands over everything that is due.
    void Play(double time, Vector2 screen, Input& input);
    bool IsOver() const { return _next == _steps.size(); }

private:
    struct Step {
        double At;
        std::function<void(Vector2 screen, Input&)> Do;
    };
    std::vector<Step> _steps;
    std::size_t _next = 0;
};
