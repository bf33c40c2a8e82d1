#pragma once
#include "Tasks/CancelToken.h"
#include "Tasks/Link.h"

#include <memory>
#include <utility>
#include <vector>

class Loop;
struct LoopHandle;

// Told when the life ends that it belongs to: subscriptions, tweens, timers.
struct Dependent : Link {
    virtual void OnOwnerEnded() = 0;

protected:
    ~Dependent() = default;
};

// The memory of one component, or of all services of a scope. Keeps the lives that its objects were given references to.
// Nothing is freed inside a call: when nobody holds an ended life any more, the loop frees it at the end of a frame.
class Life : public std::enable_shared_from_this<Life>, private Link {
public:
    static std::shared_ptr<Life> New(std::shared_ptr<Life> within = {});

    void Keep(std::shared_ptr<Life> other);

    template <class T, class... Arguments>
    T& Make(Arguments&&... arguments) {
        Making making(this);
        std::unique_ptr<T> made(new T(std::forward<Arguments>(arguments)...));
        _objects.push_back({made.get(), [](void* object) { delete static_cast<T*>(object); }});
        making.Succeed();
        return *made.release();
    }

    // Cancels, then ends all that depends on it. References to its objects read as empty from now on.
    void End();
    bool IsAlive() const { return _isAlive; }
    Loop* GetLoop() const;
    void Add(Dependent& dependent);

    CancelSource Ended;

private:
    friend class Living;
    friend class Loop;

    struct Release {
        std::shared_ptr<LoopHandle> Of;
        void operator()(Life* life) const;
    };
    // What an object's constructor subscribes ends again if the constructor fails.
    struct Making {
        explicit Making(Life* life) : Maker(life), Outer(std::exchange(Current, this)) {}
        ~Making();
        void Succeed();
        Life* Maker;
        Making* Outer;
        Link Dependents;
        static thread_local Making* Current;
    };
    struct Object {
        void* Address;
        void (*Free)(void*);
    };

    Life() = default;
    ~Life();
    static void EndAll(Link& dependents);

    std::vector<std::shared_ptr<Life>> _kept;
    std::vector<Object> _objects;
    Link _dependents;
    std::shared_ptr<LoopHandle> _loop;
    double _endedAt = 0;
    bool _isAlive = true, _canBeFreed = false, _isOverdue = false;
};
