/*
 * Hands each log record to the outputs of the process. Add() and Remove() change a copy of the
 * list and swap it in under the lock. Submit() takes the present list and calls the outputs
 * without the lock, so an output may itself add or remove one without a deadlock.
 */
#include "Logging/LogOutputs.h"

#include "Logging/ConsoleLogOutput.h"
#include "Logging/StackTrace.h"

#include <mutex>
#include <vector>

namespace {

using List = std::vector<std::shared_ptr<ILogOutput>>;

// Replaced whole, so that logging never waits for another thread's output.
struct Outputs {
    std::mutex Lock;
    std::shared_ptr<const List> Present = std::make_shared<List>();

    std::shared_ptr<const List> Get() {
        const std::lock_guard guard(Lock);
        return Present;
    }
};

Outputs& AllOutputs() {
    static auto& outputs = *new Outputs;  // never destroyed: other statics may still log
    return outputs;
}

}  // namespace

void LogOutputs::Add(std::shared_ptr<ILogOutput> output) {
    const std::lock_guard guard(AllOutputs().Lock);
    auto changed = std::make_shared<List>(*AllOutputs().Present);
    changed->push_back(std::move(output));
    AllOutputs().Present = std::move(changed);
}

// A Submit() that already has the old list may still call the output after this returns; that list
// keeps it alive.
void LogOutputs::Remove(const ILogOutput& output) {
    const std::lock_guard guard(AllOutputs().Lock);
    auto changed = std::make_shared<List>(*AllOutputs().Present);
    std::erase_if(*changed, [&](const auto& other) { return other.get() == &output; });
    AllOutputs().Present = std::move(changed);
}

void LogOutputs::Submit(LogRecord record) {
    record.Time = std::chrono::system_clock::now();
    const bool wantsStackTrace = record.AddsStackTrace || record.Level >= LogLevel::Assert;
    // A trace that came with the record, such as that of a thrown exception, is kept.
    if (wantsStackTrace && record.StackTrace.empty()) record.StackTrace = CaptureStackTrace();
    const auto outputs = AllOutputs().Get();
    // Only an empty list brings in the console, not outputs that all refuse the record.
    if (outputs->empty()) ConsoleLogOutput().Process(record);
    for (const auto& output : *outputs)
        if (output->Accepts(record)) output->Process(record);
}
