#pragma once
#include <memory>
#include <string_view>
#include <vector>

class ActivityHost;
class EngioModule;
class Living;

// An activity that the desktop host can start, with its own part of the host app.
struct HostedActivity {
    static const std::vector<HostedActivity>& All();
    // By its name on the command line; nothing for another word.
    static const HostedActivity* Find(std::string_view name);

    // The gallery isn't among All(), and has no id, since the module knows nothing of it.
    bool IsOwnScene() const { return Id.empty(); }

    std::string_view Name;
    std::string_view Id;
    std::string_view Title, Summary;  // for the chooser
    bool BeginsBlack = false;
    std::shared_ptr<ActivityHost> (*MakeHost)(const Living& owner, EngioModule& module);
};
