#pragma once
#include "Tasks/Task.h"

#include <optional>

// Cancellation as a flag: co_await Quietly(wait) gives the result, or nothing if the wait was cancelled.
// A wait without a result gives true if it completed, and false if it was cancelled.
template <class Awaiter>
struct Quietly {
    Awaiter Inner;

    bool await_ready() { return Inner.await_ready(); }
    template <class Promise>
    auto await_suspend(std::coroutine_handle<Promise> frame) {
        return Inner.await_suspend(frame);
    }
    auto await_resume() {
        using Value = decltype(Inner.await_resume());
        if constexpr (std::is_void_v<Value>) {
            try {
                Inner.await_resume();
                return true;
            } catch (const Cancelled&) { return false; }
        } else {
            try {
                return std::optional<Value>(Inner.await_resume());
            } catch (const Cancelled&) { return std::optional<Value>(); }
        }
    }
};
template <class Awaiter>
Quietly(Awaiter) -> Quietly<Awaiter>;

template <class T>
struct Quietly<Task<T>> : Quietly<typename Task<T>::Awaiter> {
    Quietly(const Task<T>& task) : Quietly<typename Task<T>::Awaiter>{task.operator co_await()} {}
};
