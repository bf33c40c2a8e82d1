#pragma once
#include "Logging/LogOutputs.h"

#include <atomic>
#include <functional>

enum class ConsoleLineType { Log, Warning, Assert, Error, Exception };

// Writes records to the console, one line each and the stack trace below it.
class ConsoleLogOutput final : public ILogOutput {
public:
    using Console = std::function<void(ConsoleLineType type, const std::string& line)>;

    ConsoleLogOutput();  // standard error, in colors if it is a terminal
    explicit ConsoleLogOutput(Console console) : _console(std::move(console)) {}

    // Records below this level stay off standard error. The same for the whole process.
    inline static std::atomic<LogLevel> LeastLevel = LogLevel::Debug;

    void Process(const LogRecord& record) override;

private:
    Console _console;
    bool _isStandardError = false;
};
