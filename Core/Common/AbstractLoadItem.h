/*
 * Runs a load and an unload as two coroutine tasks that share one state and one cancel source, so
 * that asking for either cancels the other if it is still under way. Load and Unload move the
 * state at once and start Run, which awaits the subclass's task, then sets the final state and
 * raises the matching event. Asking again for what is already running or done changes nothing.
 */
#pragma once
#include "Common/Errors.h"
#include "Messaging/Event.h"
#include "Tasks/Task.h"

enum class LoadState { None, Loading, Loaded, Unloading, Unloaded };

struct ILoadItem {
    virtual ~ILoadItem() = default;
    virtual ILoadItem& Load() = 0;
    virtual ILoadItem& Unload() = 0;

    Event<ILoadItem*> OnLoadingCompleted;
    Event<ILoadItem*> OnUnloadingCompleted;
};

// A load item whose key is of this type.
template <class Key>
struct ITypedLoadItem : ILoadItem {};

// What keeps load items in order implements this.
struct ILoadQueue {
    virtual ~ILoadQueue() = default;
};

// Something that loads and unloads, where each cancels the other. Subclasses bring the two tasks.
template <class Key>
class AbstractLoadItem : public Living, public ITypedLoadItem<Key> {
public:
    explicit AbstractLoadItem(Key key) : _key(std::move(key)) {}
    virtual ~AbstractLoadItem() = default;

    const Key& GetKey() const { return _key; }
    LoadState State() const { return _state; }

    ILoadItem& Load() override {
        if (_state == LoadState::Unloading) _running.Cancel();
        if (_state != LoadState::Loading && _state != LoadState::Loaded) {
            _state = LoadState::Loading;
            // Each run gets a source of its own. The token of the cancelled run stays cancelled,
            // and that is how Run knows later that it has been replaced.
            _running = CancelSource();
            Run(LoadState::Loaded, _running).Forget();
        }
        return *this;
    }

    ILoadItem& Unload() override {
        if (_state == LoadState::None) throw InvalidOperation("Cannot unload an item before loading it");
        if (_state == LoadState::Loading) _running.Cancel();
        if (_state != LoadState::Unloading && _state != LoadState::Unloaded) {
            _state = LoadState::Unloading;
            _running = CancelSource();
            Run(LoadState::Unloaded, _running).Forget();
        }
        return *this;
    }

protected:
    virtual Task<> LoadTask(CancelToken token) = 0;
    virtual Task<> UnloadTask(CancelToken token) = 0;

private:
    Task<> Run(LoadState completed, CancelToken token) {
        // A task that throws, as a cancelled one may, leaves here, so neither the state nor an
        // event follows.
        co_await (completed == LoadState::Loaded ? LoadTask(token) : UnloadTask(token));
        if (token.IsCancelled()) co_return;  // the state belongs to a newer task
        _state = completed;
        (completed == LoadState::Loaded ? this->OnLoadingCompleted : this->OnUnloadingCompleted).Raise(this);
    }

    Key _key;
    LoadState _state = LoadState::None;
    CancelSource _running;
};
