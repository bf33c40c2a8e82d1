#pragma once
#include "Host/DesktopHost.h"
#include "Script/ScriptPlayer.h"

#include <istream>

// One run of the desktop host, as its options describe it: from the launch over the script to the end.
class HostRun {
public:
    HostRun(const HostOptions& options, std::istream& standardInput, HostApp::Output output);

    // The program's exit code. Throws what keeps the run from going on.
    int Play();

private:
    // Unwinds whatever is being played when the time is up or the window was closed.
    struct Over {};

    void ReadScript();
    bool PlayScript();
    void PlayInteractively();
    void PlayRest();
    void CheckEnd() const;
    void ReportFailure(int number, const std::string& reason);

    const HostOptions _options;
    std::istream& _standardInput;
    std::map<int, InputLine> _script;  // the lines without a time, by number
    DesktopHost _host;
    ScriptPlayer _player{_host};
};
