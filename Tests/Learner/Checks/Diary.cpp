/*
 * The diary registers its Pages as a log output, so log records and the entries written directly
 * end up in one list, each stamped with the time set last. Warnings and errors are kept a second
 * time as records, until TakeErrors hands them over. One mutex guards all of it.
 */
#include "Checks/Diary.h"

#include <algorithm>
#include <filesystem>
#include <fstream>
#include <mutex>
#include <utility>

#include <fmt/format.h>

// Any thread may log.
struct Diary::Pages : ILogOutput {
    void Write(const std::string& entry) {
        const std::lock_guard lock(Mutex);
        Entries.push_back(fmt::format("{:8.2f}  {}", Time, entry));
        // std::endl flushes after each entry. Without a file the stream was never opened, and the
        // output has no effect.
        File << Entries.back() << std::endl;
    }

    void Process(const LogRecord& record) override {
        const bool isError = record.Level >= LogLevel::Warning;
        std::string line = record.Message;
        // Keeps each entry on one line; the record kept among the errors has its line breaks
        // still.
        std::ranges::replace(line, '\n', ' ');
        // Write takes the mutex itself, and a std::mutex can't be locked twice by one thread, so
        // Process locks only afterwards.
        Write((isError ? "ERROR " : "log   ") + line);
        const std::lock_guard lock(Mutex);
        if (isError) Errors.push_back(record);
    }

    std::mutex Mutex;
    std::ofstream File;
    double Time = 0;
    std::vector<std::string> Entries;
    std::vector<LogRecord> Errors;
};

Diary::Diary(const std::string& file) : _pages(std::make_shared<Pages>()) {
    if (!file.empty()) {
        create_directories(std::filesystem::path(file).parent_path());
        _pages->File.open(file);
    }
    LogOutputs::Add(_pages);
}

Diary::~Diary() { LogOutputs::Remove(*_pages); }

void Diary::SetTime(double seconds) {
    const std::lock_guard lock(_pages->Mutex);
    _pages->Time = seconds;
}

void Diary::Write(const std::string& entry) { _pages->Write(entry); }

std::vector<std::string> Diary::Entries() const {
    const std::lock_guard lock(_pages->Mutex);
    // The copy is made before the lock is released, so the caller can read it while other threads
    // log.
    return _pages->Entries;
}

std::vector<LogRecord> Diary::TakeErrors() {
    const std::lock_guard lock(_pages->Mutex);
    return std::exchange(_pages->Errors, {});
}
