#pragma once
#include "Loop/Clocks.h"
#include "Loop/CurrentLoop.h"
#include "Loop/Phase.h"
#include "Tasks/Link.h"

#include <array>
#include <atomic>
#include <exception>
#include <functional>
#include <memory>
#include <string>
#include <thread>
#include <vector>

class Life;
class Living;
class Loop;
struct RunningTask;

// Something that the loop asks in each frame whether it is due, and then resumes once.
struct LoopEntry : Link {
    virtual ~LoopEntry() = default;
    virtual bool IsDue() { return true; }
    virtual void Resume() = 0;

    std::uint32_t NotBefore = 0;  // frame number
};

// A pointer to a loop that becomes null when the loop is destroyed.
struct LoopHandle {
    Loop* Target;
};

// Runs frames. Everything that isn't a plain function for a pool thread happens in its steps, on one thread.
class Loop {
public:
    Loop();
    ~Loop();
    Loop(const Loop&) = delete;

    // The loop that runs now on this thread (see CurrentLoop); otherwise the newest one that was made on this thread.
    static Loop* Current();

    // One frame, of a given length or of the time that really passed since the last one. A length that no frame can have, as of
    // a clock that was set back, counts as 0; the longest is a day.
    void Step(double seconds = 1.0 / 60);
    void StepInRealTime();
    bool IsStepping() const { return _isStepping; }
    // The time until Resume is no part of any frame. Both may tell of a moment that has passed.
    using Moment = std::chrono::steady_clock::time_point;
    void Pause(Moment since = std::chrono::steady_clock::now());
    void Resume(Moment since = std::chrono::steady_clock::now());

    Clocks& Time() { return _clocks; }
    const Clocks& Time() const { return _clocks; }

    // Calls back in each frame while the owner lives: lower orders first, then in the order of these calls.
    // In Phase::Fixed it calls back once for each fixed step instead.
    void On(Phase phase, const Living& owner, std::function<void()> callback, int order = 0);

    // Runs a function on the loop's thread at the start of the next frame, in the order of these calls. Any thread.
    void Post(std::move_only_function<void()> function);

    // Hold the result while a request, a file or a pool job is pending, so that simulated time doesn't run ahead. Any thread.
    std::shared_ptr<void> BeginOutsideWork();
    bool HasOutsideWork() const { return _outsideWork.use_count() > 1; }

    // Takes an exception that has no caller to go to: that of a task which nobody awaited, or of a callback. The source, where
    // one is given, says what failed.
    void Report(const std::exception_ptr& failure, const std::string& source = {}) const noexcept;
    // Where reported exceptions go. While this is empty, or if it fails, they go to standard error.
    std::function<void(const std::exception_ptr& failure, const std::string& source)> OnUnobservedException;
    // Also sees every reported exception, of all loops in the process. For test programs.
    static inline void (*FailureObserver)(const std::exception_ptr& failure, const std::string& source) = nullptr;
    // Gets the name of a task that still runs half a minute after its object ended.
    std::function<void(const char* task)> OnOverdueTask;

    // Lets tasks clean up for some frames, destroys those that still wait, and frees all memory that has ended.
    void End();

    // For tasks and lives.
    void Add(LoopEntry& entry, Phase phase) { entry.Join(_entries[static_cast<int>(phase)]); }
    void Add(RunningTask& task);
    void Add(Life& life);
    void FreeAfterFrame(std::shared_ptr<Life> life);
    void OnEnded(std::weak_ptr<Life> life);
    const std::shared_ptr<LoopHandle>& Handle() const { return _handle; }
    bool IsOwnThread() const { return std::this_thread::get_id() == _thread; }

private:
    friend class CurrentLoop;
    struct Hook;
    struct Posted;

    void Run(Phase phase);
    void RunHooks(Phase phase);
    void ResumeEntries(Link& entries);
    std::vector<std::move_only_function<void()>> TakePosted();
    void RunPosted();
    void FreeEnded();
    void FreeUnheld();
    void BreakCycles(const std::vector<std::shared_ptr<Life>>& ended);
    void NameOverdueTasks();

    Clocks _clocks;
    std::array<std::vector<std::unique_ptr<Hook>>, PhaseCount> _hooks, _newHooks;
    std::array<Link, PhaseCount> _entries;
    std::unique_ptr<Posted> _posted;
    Link _tasks, _lives;
    std::vector<std::shared_ptr<Life>> _unheld;  // ended or dropped; freed between frames
    std::vector<std::weak_ptr<Life>> _ended;
    std::shared_ptr<LoopHandle> _handle;
    std::shared_ptr<void> _outsideWork = std::make_shared<char>();
    std::atomic<std::thread::id> _thread = std::this_thread::get_id();
    Moment _lastStep, _pausedAt;
    double _paused = 0;
    bool _isPaused = false, _isStepping = false;
};
