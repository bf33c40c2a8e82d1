/*
 * Sends a loop's unobserved failures and overdue tasks to the engine's log, and keeps a console
 * output registered for as long as some manager holds it.
 */
#include "Logging/LoggerManager.h"

#include "Logging/ConsoleLogOutput.h"
#include "Logging/Log.h"
#include "Loop/Loop.h"

#include <mutex>

// One for all engines of the process, so that no line is written twice.
static std::shared_ptr<void> SharedConsole() {
    static std::mutex lock;
    // Weak, so that the last manager to go takes the console with it, and a later one adds it
    // anew.
    static std::weak_ptr<void> present;
    const std::lock_guard guard(lock);
    if (auto console = present.lock()) return console;
    const auto output = std::make_shared<ConsoleLogOutput>();
    LogOutputs::Add(output);
    // The deleter frees nothing itself: it unregisters the output, which its capture keeps alive
    // until then.
    std::shared_ptr<void> console(output.get(), [output](void*) { LogOutputs::Remove(*output); });
    present = console;
    return console;
}

LoggerManager::LoggerManager(Loop& loop) : _loop(loop), _console(SharedConsole()) {
    _loop.OnUnobservedException = [](const std::exception_ptr& failure, const std::string& source) {
        Log::Engine().Exception(failure, source);
    };
    _loop.OnOverdueTask = [](const char* task) {
        Log::Engine().Warning("Still running long after its object ended: " + std::string(task));
    };
}

// The loop is used here, so it must outlive the manager.
LoggerManager::~LoggerManager() {
    _loop.OnUnobservedException = nullptr;
    _loop.OnOverdueTask = nullptr;
}
