#pragma once
#include "Messaging/Event.h"
#include "Tasks/Task.h"

#include <cstdint>

enum class TaskState : std::int16_t { None, Running, Completed };

// A step that runs once, however many ask for it: co_await UniqueTaskora::RunOnce(_enterTask, [this] { return Enter(); });
// Waiting for it always ends normally; a failure is logged here. To run the step again, its owner empties the variable.
class UniqueTaskora final : public Living, public std::enable_shared_from_this<UniqueTaskora> {
public:
    using Pointer = std::shared_ptr<UniqueTaskora>;
    using Listener = std::function<void(const Pointer&)>;
    class Awaiter;

    static Pointer RunOnce(Pointer& variable, std::function<::Task<>()> factory);
    static Pointer RunOnce(Pointer& variable, const std::function<::Task<>(CancelToken)>& factory, CancelToken token);

    TaskState State() const { return _state; }
    // The step itself while it runs, with its failure; afterwards one that has ended well.
    const ::Task<>& Task() const { return _task; }
    // Called when the step has ended; at once if it has already.
    Subscription OnCompleted(const Living& owner, Listener listener);

private:
    static ::Task<> Run(Pointer self, std::function<::Task<>()> factory);
    static ::Task<> Nothing() { co_return; }

    TaskState _state = TaskState::None;
    ::Task<> _task = Nothing();
    Event<Pointer> _completed;
};

// Resumes when the step has ended, in one row with the other listeners, and gives the wrapper.
class UniqueTaskora::Awaiter {
public:
    explicit Awaiter(Pointer awaited) : _awaited(std::move(awaited)) {}
    Awaiter(const Awaiter&) = delete;
    ~Awaiter() { _subscription.Dispose(); }

    bool await_ready() const { return _awaited->State() == TaskState::Completed; }
    void await_suspend(std::coroutine_handle<> frame) {
        _subscription = _awaited->OnCompleted(*_awaited, [frame](const Pointer&) { frame.resume(); });
    }
    Pointer await_resume() const { return _awaited; }

private:
    Pointer _awaited;
    Subscription _subscription;
};

inline UniqueTaskora::Awaiter operator co_await(UniqueTaskora::Pointer task) { return UniqueTaskora::Awaiter(std::move(task)); }

// Ends when the wrapper does.
Task<> ToTaskora(UniqueTaskora::Pointer task);
