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
    // Of a helper that its maker holds in a field: ends with the maker, and keeps that only while a task runs on the helper.
    static std::shared_ptr<Life> NewPart(const std::shared_ptr<Life>& maker);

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
    friend class Hold;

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

    struct PartOf final : Dependent {
        explicit PartOf(Life& part) : Part(part) {}
        void OnOwnerEnded() override { Part.End(); }
        Life& Part;
        std::weak_ptr<Life> Maker;
        std::shared_ptr<Life> HeldMaker;
    };

    Life() = default;
    ~Life();
    void AddTask();
    void RemoveTask();
    static void EndAll(Link& dependents);

    std::vector<std::shared_ptr<Life>> _kept;
    std::vector<Object> _objects;
    Link _dependents;
    PartOf _partOf{*this};
    std::shared_ptr<LoopHandle> _loop;
    int _tasks = 0;
    double _endedAt = 0;
    bool _isAlive = true, _canBeFreed = false, _isOverdue = false;
};
