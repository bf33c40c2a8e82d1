#pragma once
#include <chrono>
#include <string>

class Living;
class LoggerChannel;

// The numeric values are sent to the host.
enum class LogLevel { Debug, Log, Info, Warning, Assert, Error, Exception };

struct LogRecord {
    LogLevel Level = LogLevel::Log;
    const LoggerChannel* Source = nullptr;
    std::string Message;
    std::string StackTrace;           // from Assert upwards
    const Living* Context = nullptr;  // what the message is about; valid only while the record is being processed
    std::chrono::system_clock::time_point Time;
    bool AddsStackTrace = false;  // also below Assert
    bool IsMarkdown = false;
};
