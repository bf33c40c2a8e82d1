#pragma once
#include "Logging/LogRecord.h"

#include <memory>

// Somewhere that log records go. Called on whichever thread logs.
struct ILogOutput {
    virtual ~ILogOutput() = default;
    virtual bool Accepts(const LogRecord&) { return true; }
    virtual void Process(const LogRecord& record) = 0;  // a failure reaches whoever logged
};

// The outputs of the process, in the order in which they came. Without any, records go to standard error, so that none is lost.
class LogOutputs {
public:
    static void Add(std::shared_ptr<ILogOutput> output);
    static void Remove(const ILogOutput& output);

    // Stamps the time and, from Assert upwards, the stack trace.
    static void Submit(LogRecord record);
};
