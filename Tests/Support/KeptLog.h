#pragma once
#include "Logging/LogOutputs.h"
#include "Logging/LoggerChannel.h"

#include <memory>
#include <string>
#include <utility>
#include <vector>

// Keeps what is logged while it lives, instead of the console.
class KeptLog {
public:
    KeptLog() { LogOutputs::Add(_output); }
    ~KeptLog() { LogOutputs::Remove(*_output); }

    // The messages of warnings and errors since the last call.
    std::vector<std::string> TakeErrors() { return std::exchange(_output->Errors, {}); }
    // Every message since the last call, with its channel: "Assets: No such file".
    std::vector<std::string> TakeAll() { return std::exchange(_output->All, {}); }

    // All messages of one level.
    std::vector<std::string> Messages(LogLevel level) const {
        std::vector<std::string> messages;
        for (const auto& [itsLevel, message] : _output->ByLevel)
            if (itsLevel == level) messages.push_back(message);
        return messages;
    }

private:
    struct Output : ILogOutput {
        void Process(const LogRecord& record) override {
            ByLevel.emplace_back(record.Level, record.Message);
            All.push_back((record.Source ? record.Source->Name() : "Default") + ": " + record.Message);
            if (record.Level >= LogLevel::Warning) Errors.push_back(record.Message);
        }
        std::vector<std::pair<LogLevel, std::string>> ByLevel;
        std::vector<std::string> Errors, All;
    };
    std::shared_ptr<Output> _output = std::make_shared<Output>();
};
