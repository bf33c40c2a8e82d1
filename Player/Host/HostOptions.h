#pragma once
#include "Records/Json.h"

#include <optional>

// What the desktop host was started with.
struct HostOptions {
    struct Picture {
        double At;
        std::string File;
    };
    static constexpr const char* Usage =
        "Plays one activity, with the host app's part taken by this program.\n"
        "  ./run [chess|chest] [options]\n"
        "    --headless            draws off screen, and doesn't wait for the clock\n"
        "    --seconds S           ends S seconds after the activity was entered\n"
        "    --payload JSON        what the activity is started with\n"
        "    --input FILE          plays fingers and keys, one JSON object a line\n"
        "    --picture S:FILE.png  saves what is seen S seconds after the activity was entered; repeatable\n"
        "    -NAME [VALUE]         for the module itself\n"
        "  Keys: F1 theme, F2 end, F3 start, F4 pause, F5 next activity, F12 debug panel\n";

    // Throws std::invalid_argument, whose text is for the user.
    static HostOptions Parse(const std::vector<std::string>& arguments);

    std::string Activity = "chest";
    bool IsHeadless = false;
    std::optional<double> Seconds;
    Json Payload;
    std::string InputFile;
    std::vector<Picture> Pictures;  // the first one first
    std::vector<std::string> ModuleArguments;
};
