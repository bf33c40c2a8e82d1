#pragma once
#include "Loop/Clocks.h"
#include "Loop/Phase.h"
#include "Tasks/Link.h"

#include <array>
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

// What a life keeps of its loop, which may end before it.
struct LoopHandle {
    Loop* Target;
};

// Runs frames. Everything that isn't a plain function for a pool thread happens in its steps, on one thread.
class Loop {
public:
    Loop();
    ~Loop();
    Loop(const Loop&) = delete;

    // The loop whose step or whose owner runs now on this thread; else the newest.
    static Loop* Current();

    // One frame, of a given length or of the time that really passed since the last one.
    void Step(double seconds = 1.0 / 60);
    void StepInRealTime();
    // The time until Resume is no part of any frame.
    void Pause();
    void Resume();

    Clocks& Time() { return _clocks; }
    const Clocks& Time() const { return _clocks; }

    // Calls back in each frame while the owner lives: lower orders first, then in the order of these calls.
    void On(Phase phase, const Living& owner, std::function<void()> callback, int order = 0);

    // Runs a function on the loop's thread at the start of the next frame, in the order of these calls. Any thread.
    void Post(std::move_only_function<void()> function);

    // Something outside is at work (a request, a file, a pool job), so simulated time shouldn't run ahead. Any thread.
    std::shared_ptr<void> BeginOutsideWork();
    bool HasOutsideWork() const { return _outsideWork.use_count() > 1; }

    // Failures that nobody awaited, and names of tasks that still run half a minute after their object ended.
    std::function<void(std::exception_ptr)> OnUnobservedException;
    std::function<void(const char* task)> OnOverdueTask;
    void Report(std::exception_ptr failure) const;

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
    struct Hook;
    struct Posted;

    void Run(Phase phase);
    void RunHooks(Phase phase);
    void ResumeEntries(Link& entries);
    template <class Function>
    void Guarded(Function&& function);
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
    std::thread::id _thread = std::this_thread::get_id();
    std::chrono::steady_clock::time_point _lastStep, _pausedAt;
    double _paused = 0;
    bool _isPaused = false, _isStepping = false;
    Loop* _outer;
};
