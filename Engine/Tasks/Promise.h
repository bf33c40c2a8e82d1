/*
 * Turns a function that returns a Task into a coroutine whose result outlives its frame. The
 * traits check the parameters and count those to hold; the promise takes the holds, registers with
 * a loop, and lets the body start at once. The result or failure goes into Shared, which the Task
 * also owns, so the frame can be destroyed as soon as the body ends.
 */
#pragma once
#include "Tasks/Outcome.h"
#include "Tasks/RunningTask.h"

#include <array>
#include <concepts>
#include <source_location>
#include <span>
#include <string_view>
#include <type_traits>

template <class T>
class Task;

// Parameters of a coroutine: values, or objects that the frame can hold. A lambda is incomplete within its own body.
template <class T>
concept IsComplete = requires { sizeof(std::remove_cvref_t<T>); };
template <class T>
concept CanHold = IsComplete<T> && std::derived_from<std::remove_cvref_t<T>, Living>;
template <class T>
constexpr bool IsView = false;
template <class C>
constexpr bool IsView<std::basic_string_view<C>> = true;
template <class T, std::size_t N>
constexpr bool IsView<std::span<T, N>> = true;
// A const std::string& or an int* is refused, since its target may be gone when the task resumes.
// A reference to a Living passes, because a Hold keeps its memory.
template <class T>
concept StaysValid = CanHold<T> || !(std::is_reference_v<T> || std::is_pointer_v<T> || IsView<std::remove_cv_t<T>>);

template <class T>
struct Returns {
    std::shared_ptr<Result<T>> Shared = std::make_shared<Result<T>>();
    template <class U>
    void return_value(U&& value) {
        Shared->Value.emplace(std::forward<U>(value));
    }
};
template <>
struct Returns<void> {
    std::shared_ptr<Result<void>> Shared = std::make_shared<Result<void>>();
    void return_void() {}
};

// The promise type of Task. Keeps the memory of the object that the task runs on, and of each Living argument.
template <class T, std::size_t HeldCount>
struct Promise : Returns<T> {
    template <class... Arguments>
    explicit Promise(Arguments&... arguments) {
        [[maybe_unused]] std::size_t next = 0;
        (
            [&] {
                if constexpr (CanHold<Arguments>) Holds[next++].Take(arguments);
            }(),
            ...);
        // Has to follow the holds, as Begin takes the loop from the first one. In a method of a
        // Living class that is the object itself, which comes first among the arguments.
        Running.Begin(std::coroutine_handle<Promise>::from_promise(*this), Holds);
    }

    Task<T> get_return_object() { return Task<T>(this->Shared); }
    std::suspend_never initial_suspend(std::source_location place = std::source_location::current()) noexcept {
        Running.Name = place.function_name();
        return {};
    }
    auto final_suspend() noexcept {
        struct Last {
            bool await_ready() noexcept { return false; }
            std::coroutine_handle<> await_suspend(std::coroutine_handle<Promise> frame) noexcept {
                // Copied because destroy frees the promise too, and Finish still needs the list of
                // waiters. Destroying first releases the holds before any waiter runs.
                const auto shared = frame.promise().Shared;
                frame.destroy();
                return shared->Finish();
            }
            void await_resume() noexcept {}
        };
        return Last{};
    }
    void unhandled_exception() { this->Shared->Fail(std::current_exception(), Running.Owner); }

    // Declared before Running and so destroyed after it: the record's span over these holds stays
    // valid until the record is gone.
    std::array<Hold, HeldCount> Holds;
    RunningTask Running;
};

// For a method Ring(int) of a Living class, Arguments are the object and int, so the sum 1 + 0 + 0
// makes room for one Hold.
template <class T, class... Arguments>
struct std::coroutine_traits<Task<T>, Arguments...> {
    static_assert((StaysValid<Arguments> && ...),
                  "a coroutine takes values or Living objects; a lambda with captures says (this auto)");
    using promise_type = Promise<T, (std::size_t(CanHold<Arguments>) + ... + 0)>;
};
