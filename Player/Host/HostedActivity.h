#pragma once
#include <memory>
#include <string_view>
#include <vector>

class Engine;
class Json;
struct IMockResponder;

// An activity that the desktop host can start, with its own part of the host app.
struct HostedActivity {
    static const std::vector<HostedActivity>& All();
    // By its name on the command line; nothing for another word.
    static const HostedActivity* Find(std::string_view name);

    std::string_view Name;
    std::string_view Id;
    void (*AddTo)(Engine& engine);                                          // makes its components and artboards known
    std::shared_ptr<IMockResponder> (*MakeResponder)(const Json& payload);  // with what the activity is started with
    const char* Payload = nullptr;  // JSON: what that is, unless the command line says otherwise
};
