/*
 * Step advances the clocks and runs the phases in order: in each, first the hooks, then the
 * entries that are due, with posted functions between Input and the rest. After the phases it lets
 * go of lives that have ended, breaking cycles among those that nothing else holds, and names
 * tasks that hold an ended life for too long. Functions may be posted from other threads, so their
 * queue has a mutex. End runs the same steps until the tasks are done, then destroys what is left.
 */
#include "Loop/Loop.h"

#include "Logging/Failure.h"
#include "Tasks/Guarded.h"
#include "Tasks/Living.h"
#include "Tasks/RunningTask.h"

#include <algorithm>
#include <cmath>
#include <cstdio>
#include <cstdlib>
#include <mutex>
#include <ranges>
#include <unordered_map>

namespace {

// At the default length of a step, this is one second.
constexpr int CleanUpFrames = 60;
constexpr double OverdueSeconds = 30;
constexpr double LongestFrame = 24 * 60 * 60;

// NaN and infinity count as 0 as well; clamp would let NaN through into the clocks.
double LengthOfFrame(double seconds) { return std::isfinite(seconds) ? std::clamp(seconds, 0.0, LongestFrame) : 0; }

// The steady clock may stand still while the device sleeps, and knows nothing of changes of the date.
void ReadDate(Clocks& clocks, double secondsUntilNextFrame) {
    // The coming step still adds these seconds to the real clock. At 12:00:00 with 0.5 ahead, the
    // date is set to 11:59:59.5, and the step brings it to 12:00:00.
    const std::chrono::duration<double> ahead(secondsUntilNextFrame);
    clocks.SetNow(std::chrono::system_clock::now() - std::chrono::duration_cast<Clocks::Date::duration>(ahead));
}

thread_local Loop* current = nullptr;
thread_local std::vector<std::shared_ptr<LoopHandle>> madeOnThisThread;  // handles, because any thread may destroy a loop

}  // namespace

struct Loop::Hook final : Dependent {
    Hook(std::function<void()> callback, int order) : Callback(std::move(callback)), Order(order) {}
    // Only marks the hook, because an owner may end while RunHooks goes through the list.
    void OnOwnerEnded() override { IsActive = false; }

    std::function<void()> Callback;
    int Order;
    bool IsActive = true;
};

struct Loop::Posted {
    std::mutex Mutex;
    std::vector<std::move_only_function<void()>> Functions;
};

CurrentLoop::CurrentLoop(Loop* loop) : _outer(current) {
    if (!loop) return;
    current = loop;
    // Stays so after this object is gone: the loop belongs to the thread that last made it
    // current.
    loop->_thread = std::this_thread::get_id();
}

CurrentLoop::~CurrentLoop() { current = _outer; }

Loop::Loop() : _posted(std::make_unique<Posted>()), _handle(std::make_shared<LoopHandle>(this)) {
    std::erase_if(madeOnThisThread, [](const auto& handle) { return !handle->Target; });
    madeOnThisThread.push_back(_handle);
}

Loop::~Loop() {
    // The handle still leads to the loop while End destroys tasks and lives.
    End();
    _handle->Target = nullptr;
}

Loop* Loop::Current() {
    if (current) return current;
    for (const auto& handle : madeOnThisThread | std::views::reverse)
        if (handle->Target) return handle->Target;
    return nullptr;
}

void Loop::Step(double seconds) {
    struct Stepping {
        explicit Stepping(Loop& loop) : Stepped(loop) { loop._isStepping = true; }
        ~Stepping() { Stepped._isStepping = false; }
        Loop& Stepped;
    };
    if (_isStepping) throw std::logic_error("A frame can't run within a frame");
    const CurrentLoop asCurrent(*this);
    const Stepping stepping(*this);

    // Paused time is handed over once, then starts again from 0.
    _clocks.Advance(LengthOfFrame(seconds), std::exchange(_paused, 0));
    Run(Phase::Input);
    RunPosted();
    // With nothing left over, a frame of 0.05 s of game time runs Fixed twice, and 0.01 s stays
    // for the next frame.
    for (int index = static_cast<int>(Phase::Input) + 1; index < PhaseCount; ++index) {
        if (const auto phase = static_cast<Phase>(index); phase == Phase::Fixed)
            while (_clocks.TakeFixedStep()) Run(phase);
        else
            Run(phase);
    }
    FreeEnded();
}

void Loop::StepInRealTime() {
    const auto now = std::chrono::steady_clock::now();
    const bool isFirst = _lastStep == Moment();
    // If 5 s passed since the last step and 4 of them were paused, the frame is 1 s long. The
    // first frame has length 0.
    const auto passed = isFirst ? 0.0 : std::chrono::duration<double>(now - _lastStep).count() - _paused;
    _lastStep = now;
    const double seconds = LengthOfFrame(passed);
    ReadDate(_clocks, seconds + _paused);
    Step(seconds);
}

void Loop::Pause(Moment since) {
    // A second Pause keeps the moment of the first.
    if (!std::exchange(_isPaused, true)) _pausedAt = since;
}

void Loop::Resume(Moment since) {
    if (!std::exchange(_isPaused, false)) return;
    // Several pauses between two steps add up.
    _paused += std::chrono::duration<double>(since - _pausedAt).count();
    ReadDate(_clocks, _paused);
}

void Loop::On(Phase phase, const Living& owner, std::function<void()> callback, int order) {
    const auto life = owner.GetLife();
    if (!life->IsAlive()) return;
    auto hook = std::make_unique<Hook>(std::move(callback), order);
    life->Add(*hook);
    // Kept apart until the phase runs next, since a hook may call this while RunHooks goes through
    // the others.
    _newHooks[static_cast<int>(phase)].push_back(std::move(hook));
}

void Loop::Post(std::move_only_function<void()> function) {
    const std::scoped_lock lock(_posted->Mutex);
    _posted->Functions.push_back(std::move(function));
}

std::shared_ptr<void> Loop::BeginOutsideWork() { return _outsideWork; }

void Loop::Report(const std::exception_ptr& failure, const std::string& source) const noexcept {
    try {
        if (FailureObserver) FailureObserver(failure, source);
        if (OnUnobservedException) return OnUnobservedException(failure, source);
    } catch (...) {  // NOLINT(bugprone-empty-catch): the log itself is broken
    }
    std::fprintf(stderr, "Unobserved exception: %s\n", Failure(failure, source).Message.c_str());
}

void Loop::Run(Phase phase) {
    RunHooks(phase);
    ResumeEntries(_entries[static_cast<int>(phase)]);
}

void Loop::RunHooks(Phase phase) {
    auto& hooks = _hooks[static_cast<int>(phase)];
    for (auto& added : std::exchange(_newHooks[static_cast<int>(phase)], {})) {
        // Behind hooks of equal order: a new 0 among 0, 0, 5 goes to the third place.
        const auto place = std::ranges::upper_bound(hooks, added->Order, {}, [](const auto& hook) { return hook->Order; });
        hooks.insert(place, std::move(added));
    }
    bool hasEnded = false;
    for (const auto& hook : hooks) {
        if (hook->IsActive) Guarded(hook->Callback);
        // Asked after the call, as a callback may end its own owner. Erasing waits until the loop
        // is over, so that its iterators stay valid.
        hasEnded |= !hook->IsActive;
    }
    if (hasEnded) std::erase_if(hooks, [](const auto& hook) { return !hook->IsActive; });
}

void Loop::ResumeEntries(Link& entries) {
    if (entries.IsAlone()) return;
    // Entries that a Resume adds to this phase go to the original list, not to these two, so they
    // wait for the next run and can't keep this loop going.
    Link asked, kept;
    asked.TakeFirst(entries);
    while (!asked.IsAlone()) {
        auto& entry = static_cast<LoopEntry&>(*asked.Next);
        entry.Join(kept);
        // The signed difference stays right when the frame number wraps: NotBefore 2 at frame
        // 4294967295 gives 3, so the entry waits.
        if (static_cast<std::int32_t>(entry.NotBefore - _clocks.FrameNumber()) > 0 || !entry.IsDue()) continue;
        // Out of the list before it resumes, so that Resume may add it again or destroy it.
        entry.Leave();
        Guarded([&] { entry.Resume(); });
    }
    entries.TakeFirst(kept);
}

// Empties the queue under the lock, so that the functions run without it and may post others,
// which wait for the next frame.
std::vector<std::move_only_function<void()>> Loop::TakePosted() {
    const std::scoped_lock lock(_posted->Mutex);
    return std::exchange(_posted->Functions, {});
}

void Loop::RunPosted() {
    // Moved out, so that what a function holds is freed right after its call and not with the
    // whole batch.
    for (auto& function : TakePosted()) Guarded(std::exchange(function, {}));
}

void Loop::Add(RunningTask& task) { task.Join(_tasks); }

void Loop::Add(Life& life) { life.Join(_lives); }

void Loop::FreeAfterFrame(std::shared_ptr<Life> life) {
    // On another thread, an empty function carries the life over, to be let go on the loop's
    // thread.
    if (!IsOwnThread()) return Post([life = std::move(life)] {});
    _unheld.push_back(std::move(life));
}

void Loop::OnEnded(std::weak_ptr<Life> life) { _ended.push_back(std::move(life)); }

void Loop::FreeEnded() {
    // Only a life that keeps others can be part of a cycle. The rest, such as an ended Lifetime that its owner holds for good,
    // is watched until it is overdue and then costs nothing more.
    std::vector<std::shared_ptr<Life>> keepers;
    std::erase_if(_ended, [&](const auto& weak) {
        auto life = weak.lock();
        if (!life || life->_kept.empty()) return !life || life->_isOverdue;
        keepers.push_back(std::move(life));
        return false;
    });
    if (!keepers.empty()) BreakCycles(keepers);
    // These references would count as holders in FreeUnheld.
    keepers.clear();
    NameOverdueTasks();
    FreeUnheld();
}

void Loop::FreeUnheld() {
    while (!_unheld.empty()) {
        // Taken out first, because freeing a life may add others to the list. A count of 1 means
        // that this is the last reference.
        const auto life = std::move(_unheld.back());
        _unheld.pop_back();
        life->_canBeFreed = life.use_count() == 1;
    }
}

// Ended lives that only hold each other (a scope and a component that it injected and uses) let go of each other.
void Loop::BreakCycles(const std::vector<std::shared_ptr<Life>>& ended) {
    // The list must hold each life exactly once; that reference is subtracted. If A and B only
    // keep each other, each has a count of 2, less 1 for the list and 1 for the other: 0, so both
    // let go.
    std::unordered_map<Life*, long> holders;  // from outside this group
    for (const auto& life : ended) holders[life.get()] = life.use_count() - 1;
    for (const auto& life : ended)
        for (const auto& kept : life->_kept)
            if (const auto found = holders.find(kept.get()); found != holders.end()) --found->second;

    std::vector<Life*> held;
    for (const auto& [life, count] : holders)
        if (count > 0) held.push_back(life);
    // What a held life keeps is held too, even if its own count is 0.
    while (!held.empty()) {
        const auto* life = held.back();
        held.pop_back();
        for (const auto& kept : life->_kept)
            if (const auto found = holders.find(kept.get()); found != holders.end() && found->second <= 0) {
                // Also marks it as seen, so that a cycle is walked only once.
                found->second = 1;
                held.push_back(kept.get());
            }
    }
    // Collects the references, so that none of these lives is freed while the loop still goes
    // through them.
    std::vector<std::shared_ptr<Life>> released;
    for (const auto& life : ended)
        if (holders[life.get()] <= 0) std::ranges::move(std::exchange(life->_kept, {}), std::back_inserter(released));
}

void Loop::NameOverdueTasks() {
    for (const auto& weak : _ended) {
        const auto life = weak.lock();
        // One such frame would make ended lives overdue at once, so their half minute begins
        // again.
        if (life && _clocks.UnscaledDelta() >= OverdueSeconds) life->_endedAt = _clocks.Unscaled();  // the device slept
        if (!life || life->_isOverdue || _clocks.Unscaled() - life->_endedAt < OverdueSeconds) continue;
        // Set before the search, so that a life is dealt with only once.
        life->_isOverdue = true;
        for (const Link* link = _tasks.Next; link != &_tasks; link = link->Next) {
            const auto& task = static_cast<const RunningTask&>(*link);
            if (task.Holds(life.get()) && OnOverdueTask) OnOverdueTask(task.Name);
        }
    }
}

void Loop::End() {
    if (_isStepping) {
        std::fputs("Loop: ended within its own frame\n", stderr);
        std::abort();
    }
    const CurrentLoop asCurrent(*this);
    const auto hasWork = [this] { return !_tasks.IsAlone(); };
    // Tasks that remain are destroyed next. Each must leave the list as it goes, or that loop
    // wouldn't end.
    for (int frame = 0; frame < CleanUpFrames && hasWork(); ++frame) Step();
    while (hasWork()) static_cast<RunningTask&>(*_tasks.Next).Frame.destroy();
    while (!TakePosted().empty()) {}  // what they held may post again when it goes
    FreeUnheld();
    std::vector<std::shared_ptr<Life>> all;
    for (Link* link = _lives.Next; link != &_lives; link = link->Next)
        all.push_back(static_cast<Life*>(link)->shared_from_this());
    // Unlike in FreeEnded, lives that haven't ended take part. Those held from outside still keep
    // what they have.
    BreakCycles(all);
    all.clear();
    FreeUnheld();
}
