#pragma once
#include <map>
#include <string_view>

enum class Provocation { Nothing, Microphone, Backend, BackendInThisLaunch };

// Knows which warnings and errors each kind of trouble brings with it. Any other is a fault.
class Provocations {
public:
    // What it sets off may be logged for a while.
    void Note(Provocation provocation, double now) { _lastAt[provocation] = now; }
    bool IsRecent(Provocation provocation, double now) const;
    bool Explain(std::string_view error, double now) const;

private:
    std::map<Provocation, double> _lastAt;
};
