#pragma once
#include <chrono>
#include <string>

class LoggerChannel;

// The numeric values are sent to the host.
enum class LogLevel { Debug, Log, Info, Warning, Assert, Error, Exception };

struct LogRecord {
    LogLevel Level = LogLevel::Log;
    const LoggerChannel* Source = nullptr;
    std::string Message;
    std::string StackTrace;  // from Assert upwards
    std::chrono::system_clock::time_point Time;
};
