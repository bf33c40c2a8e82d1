#pragma once
#include "Tasks/Task.h"

#include <deque>
#include <optional>

// Items for one reader, which waits while there are none: while (auto item = co_await queue.Next(Ended())) …
template <class T>
class TaskQueue {
public:
    void Push(T item) {
        if (_state->IsClosed) return;
        _state->Items.push_back(std::move(item));
        _state->Arrived.Complete();
    }
    // The reader still gets what is in the queue, and then nothing.
    void Close() {
        _state->IsClosed = true;
        _state->Arrived.Complete();
    }
    std::size_t Count() const { return _state->Items.size(); }

    Task<std::optional<T>> Next(CancelToken token) { return Read(_state, std::move(token)); }

private:
    struct State {
        std::deque<T> Items;
        Completion<> Arrived;
        bool IsClosed = false;
    };

    static Task<std::optional<T>> Read(std::shared_ptr<State> state, CancelToken token) {
        while (state->Items.empty()) {
            if (state->IsClosed) co_return std::nullopt;
            state->Arrived = Completion<>();
            co_await state->Arrived.Result().Until(token);
        }
        std::optional<T> next(std::move(state->Items.front()));
        state->Items.pop_front();
        co_return next;
    }

    std::shared_ptr<State> _state = std::make_shared<State>();
};
