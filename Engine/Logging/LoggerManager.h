#pragma once
#include <memory>

class Loop;

// While it lives, log records go to the console, and the loop's reports go to the log: unobserved exceptions, and
// tasks that don't end with their object.
class LoggerManager {
public:
    explicit LoggerManager(Loop& loop);
    ~LoggerManager();
    LoggerManager(const LoggerManager&) = delete;

private:
    Loop& _loop;
    std::shared_ptr<void> _console;
};
