// Eager tasks that keep alive whatever they run on, and a loop that ends them all.
#pragma once
#include <array>
#include <concepts>
#include <coroutine>
#include <cstdio>
#include <cstdlib>
#include <exception>
#include <functional>
#include <list>
#include <memory>
#include <optional>
#include <span>
#include <stdexcept>
#include <string>
#include <string_view>
#include <type_traits>
#include <utility>
#include <vector>

struct Cancelled : std::exception {
    const char* what() const noexcept override { return "cancelled"; }
};

// A place in at most one list; leaves it on destruction.
struct Link {
    Link() = default;
    Link(const Link&) = delete;
    ~Link() { Leave(); }
    void Leave() { previous->next = next; next->previous = previous; previous = next = this; }
    void Join(Link& list) { Leave(); previous = list.previous; next = &list; previous->next = list.previous = this; }
    bool Alone() const { return next == this; }
    Link* previous = this;
    Link* next = this;
};

// One suspended co_await. It lies in the waiting frame, so that cancelling it can take it out of its list.
struct Wait : Link {
    std::coroutine_handle<> frame;
    long since = 0;
    bool cancelled = false;
    bool later = false;
};

class Life;

class Loop {
public:
    Loop() : _outer(std::exchange(Current, this)) {}
    ~Loop() { End(); Current = _outer; }
    inline static thread_local Loop* Current = nullptr;

    std::function<void(std::exception_ptr)> Unheard = [](std::exception_ptr) {};  // failures that nobody awaited

    void Step() {
        ++_frame;
        Link due;
        while (!_waits.Alone()) _waits.next->Join(due);
        while (!due.Alone()) {
            auto& wait = static_cast<Wait&>(*due.next);
            if (wait.since == _frame && !wait.cancelled) { wait.Join(_waits); continue; }  // one frame is a whole frame
            wait.Leave();
            wait.frame.resume();
        }
        Free();
    }
    void Add(Wait& wait) { wait.since = _frame; wait.Join(_waits); }
    void Bury(std::shared_ptr<Life> life) { _unheld.push_back(std::move(life)); }

    // Lets tasks clean up; what still waits after that is destroyed where it stands.
    void End() {
        for (int frames = 0; frames < 600 && !Frames.Alone(); ++frames) Step();
        while (!Frames.Alone()) std::coroutine_handle<>(static_cast<Wait&>(*Frames.next).frame).destroy();
        Free();
    }
    Link Frames;  // every unfinished task

private:
    void Free();
    Loop* _outer;
    Link _waits;
    std::vector<std::shared_ptr<Life>> _unheld;
    long _frame = 0;
};

// Cancelling runs the callbacks at once; one of them may remove itself or cancel again.
class CancelToken {
public:
    struct Callback : Link { std::function<void()> run; };
    bool IsCancelled() const { return _state && _state->cancelled; }
    void ThrowIfCancelled() const { if (IsCancelled()) throw Cancelled(); }
    void Add(Callback& callback) const { if (_state) callback.Join(_state->callbacks); }

protected:
    struct State { Link callbacks; bool cancelled = false; };
    std::shared_ptr<State> _state;
};
class CancelSource : public CancelToken {
public:
    CancelSource() { _state = std::make_shared<State>(); }
    void Cancel() {
        const auto state = _state;  // a callback may destroy this source
        state->cancelled = true;
        while (!state->callbacks.Alone()) {
            auto& callback = static_cast<Callback&>(*state->callbacks.next);
            callback.Leave();
            std::exchange(callback.run, {})();
        }
    }
};

// The memory of one component, or of all services of a scope, and of whatever these were given references to.
class Life : public std::enable_shared_from_this<Life> {
public:
    static std::shared_ptr<Life> New(std::shared_ptr<Life> within = {}) {
        auto life = std::shared_ptr<Life>(new Life, Release{Loop::Current});
        if (within) life->Keep(std::move(within));
        return life;
    }
    void Keep(std::shared_ptr<Life> other) { if (other.get() != this) _kept.push_back(std::move(other)); }

    template <class T, class... Arguments>
    T& Make(Arguments&&... arguments) {
        struct Making {
            Life* outer;
            ~Making() { _making = outer; }
        } making{std::exchange(_making, this)};
        auto* made = new T(std::forward<Arguments>(arguments)...);
        _objects.push_back({made, [](void* object) { delete static_cast<T*>(object); }});
        return *made;
    }
    void End() { Ended.Cancel(); _alive = false; }
    bool IsAlive() const { return _alive; }
    CancelSource Ended;

private:
    friend class Living;
    friend class Loop;
    // Let go by all, a life stays until the end of the frame: a method of its objects may still run, and start another task.
    struct Release {
        Loop* loop;
        void operator()(Life* life) const { life->_over ? delete life : loop->Bury(std::shared_ptr<Life>(life, *this)); }
    };
    Life() = default;
    ~Life() { for (; !_objects.empty(); _objects.pop_back()) _objects.back().free(_objects.back().object); }  // newest first
    inline static thread_local Life* _making = nullptr;
    std::vector<std::shared_ptr<Life>> _kept;  // goes after the objects
    struct Made { void* object; void (*free)(void*); };
    std::vector<Made> _objects;
    bool _alive = true, _over = false;
};
inline void Loop::Free() {
    while (!_unheld.empty()) {
        const auto life = std::move(_unheld.back());
        _unheld.pop_back();
        life->_over = life.use_count() == 1;
    }
}

// Base of everything that runs tasks on itself. Knows its life from the moment it is made in.
class Living {
public:
    std::shared_ptr<Life> GetLife() const {
        if (!_life) Refuse("runs a task but was not made in a Life");
        return _life->shared_from_this();
    }

protected:
    Living() : _life(Life::_making) {}
    Living(const Living&) = delete;
    ~Living() { if (_tasks) Refuse("destroyed while a task runs on it"); }

private:
    friend class Hold;
    [[noreturn]] static void Refuse(const char* why) { std::fprintf(stderr, "Living: %s\n", why); std::abort(); }
    Life* _life;
    mutable int _tasks = 0;
};

class Hold {
public:
    Hold() = default;
    Hold(const Hold&) = delete;
    void Take(const Living& object) { _life = object.GetLife(); _object = &object; ++object._tasks; }
    ~Hold() { if (_object) --_object->_tasks; }

private:
    std::shared_ptr<Life> _life;
    const Living* _object = nullptr;
};

// What a task leaves behind; shared, so that many can wait and the task can be stored.
struct Ending {
    Link waits;
    std::exception_ptr failure;
    bool done = false, heard = false;

    ~Ending() { if (failure && !heard) Loop::Current->Unheard(failure); }  // the last who could have asked is gone
    void Fail(std::exception_ptr why) {
        failure = std::move(why);
        try { std::rethrow_exception(failure); } catch (const Cancelled&) { heard = true; } catch (...) {}
    }
    // Resumes the waiters in order, all but the last, which the caller resumes: a chain of tasks needs no stack.
    std::coroutine_handle<> Finish() {
        done = true;
        while (!waits.Alone()) {
            auto& wait = static_cast<Wait&>(*waits.next);
            wait.Leave();
            if (wait.later) { Loop::Current->Add(wait); wait.since = 0; }
            else if (waits.Alone()) return wait.frame;
            else wait.frame.resume();
        }
        return std::noop_coroutine();
    }
};
template <class T> struct Outcome : Ending { std::optional<T> value; };
template <> struct Outcome<void> : Ending {};

template <class T> class Task;

// Parameters of a coroutine: values, or objects that the frame can hold. A lambda is incomplete within its own body.
template <class T> concept Complete = requires { sizeof(std::remove_cvref_t<T>); };
template <class T> concept CanHold = Complete<T> && std::derived_from<std::remove_cvref_t<T>, Living>;
template <class T> constexpr bool IsView = false;
template <class C> constexpr bool IsView<std::basic_string_view<C>> = true;
template <class T, std::size_t N> constexpr bool IsView<std::span<T, N>> = true;
template <class T>
concept StaysValid = CanHold<T> || !(std::is_reference_v<T> || std::is_pointer_v<T> || IsView<std::remove_cv_t<T>>);

template <class T>
struct Returns {
    std::shared_ptr<Outcome<T>> outcome = std::make_shared<Outcome<T>>();
    template <class U> void return_value(U&& value) { outcome->value.emplace(std::forward<U>(value)); }
};
template <>
struct Returns<void> {
    std::shared_ptr<Outcome<void>> outcome = std::make_shared<Outcome<void>>();
    void return_void() {}
};

template <class T, std::size_t Held>
struct Promise : Returns<T> {
    template <class... Arguments>
    explicit Promise(Arguments&... arguments) {
        [[maybe_unused]] std::size_t next = 0;
        ([&] { if constexpr (CanHold<Arguments>) holds[next++].Take(arguments); }(), ...);
        self.frame = std::coroutine_handle<Promise>::from_promise(*this);
        self.Join(Loop::Current->Frames);
    }
    Task<T> get_return_object() { return Task<T>(this->outcome); }
    std::suspend_never initial_suspend() noexcept { return {}; }
    auto final_suspend() noexcept {
        struct Last {
            bool await_ready() noexcept { return false; }
            std::coroutine_handle<> await_suspend(std::coroutine_handle<Promise> frame) noexcept {
                const auto outcome = frame.promise().outcome;
                frame.destroy();
                return outcome->Finish();
            }
            void await_resume() noexcept {}
        };
        return Last{};
    }
    void unhandled_exception() { this->outcome->Fail(std::current_exception()); }

    std::array<Hold, Held> holds;
    Wait self;
};
template <class T, class... Arguments>
struct std::coroutine_traits<Task<T>, Arguments...> {
    static_assert((StaysValid<Arguments> && ...),
                  "a coroutine takes values or Living objects; a lambda with captures says (this auto)");
    using promise_type = Promise<T, (std::size_t(CanHold<Arguments>) + ... + 0)>;
};

template <class T = void>
class [[nodiscard]] Task {
public:
    struct Awaiter : Wait {
        Awaiter(std::shared_ptr<Outcome<T>> of, const CancelToken& until, bool only, bool afterwards = false)
            : outcome(std::move(of)), token(until), last(only) { later = afterwards; }
        bool await_ready() const { return outcome->done || token.IsCancelled(); }
        template <class P>
        void await_suspend(std::coroutine_handle<P> waiter) {
            if constexpr (requires { waiter.promise().outcome; })
                if (static_cast<Ending*>(waiter.promise().outcome.get()) == outcome.get()) throw std::logic_error("a task waits for itself");
            frame = waiter;
            Join(outcome->waits);
            onCancel.run = [this] { cancelled = true; Loop::Current->Add(*this); };  // only this wait ends, at the next step
            token.Add(onCancel);
        }
        T await_resume() {
            if (cancelled || !outcome->done) throw Cancelled();
            outcome->heard = true;
            if (outcome->failure) std::rethrow_exception(outcome->failure);
            if constexpr (std::is_void_v<T>) return;
            else if constexpr (!std::copy_constructible<T>) return std::move(*outcome->value);
            else if (last && outcome.use_count() == 1) return std::move(*outcome->value);
            else return *outcome->value;
        }
        std::shared_ptr<Outcome<T>> outcome;
        CancelToken token;
        CancelToken::Callback onCancel;
        bool last;
    };
    Awaiter operator co_await() const& { static_assert(std::is_void_v<T> || std::copy_constructible<T>, "std::move the task to take its result"); return {_outcome, {}, false}; }
    Awaiter operator co_await() && { return {std::move(_outcome), {}, true}; }
    Awaiter Until(const CancelToken& token) const { return {_outcome, token, false}; }
    Awaiter Later() const { return {_outcome, {}, false, true}; }  // resumes in the next step, not inside the finishing call
    bool IsDone() const { return _outcome->done; }
    void Forget() const {}  // says that nobody waits; a failure still goes to the hook

private:
    template <class, std::size_t> friend struct Promise;
    template <class> friend class Completion;
    explicit Task(std::shared_ptr<Outcome<T>> outcome) : _outcome(std::move(outcome)) {}
    std::shared_ptr<Outcome<T>> _outcome;
};

// A result that somebody brings later. Whoever still waits when it is dropped is cancelled.
template <class T = void>
class Completion {
public:
    Completion() = default;
    Completion(Completion&&) = default;
    Completion& operator=(Completion&& other) { std::swap(_outcome, other._outcome); return *this; }
    ~Completion() {
        if (!_outcome || _outcome->done) return;
        _outcome->Fail(std::make_exception_ptr(Cancelled()));
        _outcome->done = true;
        while (!_outcome->waits.Alone()) {
            auto& wait = static_cast<Wait&>(*_outcome->waits.next);
            wait.cancelled = true;
            Loop::Current->Add(wait);
        }
    }
    template <class... Value>
    bool Complete(Value&&... value) {
        const auto outcome = _outcome;  // a waiter may destroy this object
        if (outcome->done) return false;
        if constexpr (!std::is_void_v<T>) outcome->value.emplace(std::forward<Value>(value)...);
        outcome->Finish().resume();
        return true;
    }
    Task<T> Result() const { return Task<T>(_outcome); }

private:
    std::shared_ptr<Outcome<T>> _outcome = std::make_shared<Outcome<T>>();
};

struct NextFrame : Wait {
    explicit NextFrame(CancelToken until = {}) : token(std::move(until)) {}
    bool await_ready() const { return token.IsCancelled(); }
    void await_suspend(std::coroutine_handle<> waiter) {
        frame = waiter;
        Loop::Current->Add(*this);
        onCancel.run = [this] { cancelled = true; };
        token.Add(onCancel);
    }
    void await_resume() const { token.ThrowIfCancelled(); }
    CancelToken token;
    CancelToken::Callback onCancel;
};

// A scene object or component from outside: may be gone. Lock it for one use, or for as long as a task needs its memory.
template <class T>
class Ref {
public:
    Ref() = default;
    Ref(T& target) : _life(target.GetLife()), _target(&target) {}
    std::shared_ptr<T> Lock() const {
        auto life = _life.lock();
        return life && life->IsAlive() ? std::shared_ptr<T>(std::move(life), _target) : nullptr;
    }

private:
    std::weak_ptr<Life> _life;
    T* _target = nullptr;
};

// A helper that runs tasks but is neither a service nor a component; shares the life of the one who made it.
template <class T, class... Arguments>
std::shared_ptr<T> MakeShared(const Living& maker, Arguments&&... arguments) {
    auto life = Life::New(maker.GetLife());
    auto& made = life->Make<T>(std::forward<Arguments>(arguments)...);
    return {std::move(life), &made};
}
