#pragma once
#include <exception>
#include <string>
#include <utility>
#include <vector>

// An exception that is reported to a loop (from a task that nobody awaited, a callback or an entry point) fails the test,
// unless one of these exists. What it still holds when it is destroyed fails the test too.
class ExpectedFailures {
public:
    ExpectedFailures();
    ~ExpectedFailures();
    ExpectedFailures(const ExpectedFailures&) = delete;

    // The messages since the last call.
    std::vector<std::string> Take() { return std::exchange(_messages, {}); }

    static void Observe(const std::exception_ptr& failure, const std::string& source);

private:
    std::vector<std::string> _messages;
    ExpectedFailures* _outer;
};
