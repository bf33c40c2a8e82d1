#pragma once
#include "Tasks/Task.h"

// The source of a task that is completed by hand, once. Destroying it cancels the task if that is still pending.
template <class T = void>
class Completion {
public:
    Completion() = default;
    Completion(Completion&&) = default;
    Completion& operator=(Completion&& other) {
        std::swap(_result, other._result);
        return *this;
    }
    ~Completion() {
        if (_result) Cancel();
    }

    // Each returns false, and does nothing, if the task had already ended.
    template <class... Value>
    bool Complete(Value&&... value) {
        const auto result = _result;  // a waiter may destroy this object
        if (result->IsDone()) return false;
        if constexpr (!std::is_void_v<T>) result->Value.emplace(std::forward<Value>(value)...);
        result->Finish().resume();
        return true;
    }
    bool Fail(std::exception_ptr why) {
        const auto result = _result;
        if (result->IsDone()) return false;
        result->Fail(std::move(why));
        result->Finish().resume();
        return true;
    }
    template <class Error>
    bool Fail(Error error) {
        return Fail(std::make_exception_ptr(std::move(error)));
    }
    bool Cancel() {
        const auto result = _result;
        if (result->IsDone()) return false;
        result->Cancel();
        return true;
    }

    bool IsDone() const { return _result->IsDone(); }
    Task<T> Result() const { return Task<T>(_result); }

private:
    std::shared_ptr<::Result<T>> _result = std::make_shared<::Result<T>>();
};
