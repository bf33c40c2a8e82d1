#pragma once
#include "Logging/LogOutputs.h"

#include <vector>

// All that happened in a run, in order: the learner's lines, the calls to the host but for tracking, and the log.
class Diary {
public:
    // With a file, each entry is written there at once, so that it outlasts a crash.
    explicit Diary(const std::string& file);
    ~Diary();

    void SetTime(double seconds);
    void Write(const std::string& entry);
    std::vector<std::string> Entries() const;
    // The warnings and errors since the last call.
    std::vector<LogRecord> TakeErrors();

private:
    struct Pages;
    std::shared_ptr<Pages> _pages;
};
