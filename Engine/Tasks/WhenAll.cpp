/*
 * Combines tasks by giving each a forgotten watcher that shares one Completion with the caller.
 * WhenAll counts successes down to zero, WhenAny takes the first outcome, and a failure that comes
 * first ends either wait. The remaining tasks are not cancelled and run on.
 */
#include "Tasks/WhenAll.h"

namespace {

struct Gathering {
    std::size_t Left;
    Completion<> Done;
};

// A failure after the first one has no waiter left, so it is reported like any other that nobody awaited.
Task<> Watch(Task<> task, std::shared_ptr<Gathering> all) {
    try {
        co_await task;
        if (--all->Left == 0) all->Done.Complete();
    } catch (...) {
        if (!all->Done.Fail(std::current_exception())) throw;
    }
}

Task<> Watch(Task<> task, std::size_t index, std::shared_ptr<Completion<std::size_t>> first) {
    try {
        co_await task;
        first->Complete(index);
    } catch (...) {
        if (!first->Fail(std::current_exception())) throw;
    }
}

}  // namespace

Task<> WhenAll(std::vector<Task<>> tasks) {
    if (tasks.empty()) co_return;
    // The full count is set before any watcher starts, because the watcher of a finished task
    // counts down at once: three finished tasks take Left from 3 to 0 before the co_await.
    const auto all = std::make_shared<Gathering>(tasks.size());
    for (auto& task : tasks) Watch(std::move(task), all).Forget();
    co_await all->Done.Result();
}

Task<std::size_t> WhenAny(std::vector<Task<>> tasks) {
    if (tasks.empty()) throw std::logic_error("WhenAny needs at least one task");
    const auto first = std::make_shared<Completion<std::size_t>>();
    for (std::size_t i = 0; i < tasks.size(); ++i) Watch(std::move(tasks[i]), i, first).Forget();
    co_return co_await first->Result();
}

Task<> UntilCancelled(CancelToken token) {
    const Completion<> never;
    // Nothing completes never, so the token ends this wait, and Quietly turns the Cancelled into a
    // normal return.
    co_await Quietly(never.Result().Until(token));
}

Task<> CancelAfterDelay(CancelSource source, double seconds, Clock clock, CancelToken stopped) {
    // If stopped is cancelled first, this throws Cancelled and the source stays as it was.
    co_await Delay(seconds, std::move(stopped), clock);
    source.Cancel();
}
