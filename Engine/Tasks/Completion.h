#pragma once
#include "Tasks/Task.h"

// A result that somebody brings later, once. Whoever still waits when it is dropped is cancelled.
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

    // Each says whether it was the one that ended it.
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
