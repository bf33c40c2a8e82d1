#pragma once
#include "Loop/CurrentLoop.h"
#include "Tasks/CancelToken.h"
#include "Tasks/Link.h"

#include <memory>
#include <new>
#include <utility>
#include <vector>

class Loop;
struct LoopHandle;

// Something that has an owner and is told when the owner's life ends: a subscription, a tween, a timer.
struct Dependent : Link {
    virtual void OnOwnerEnded() = 0;

protected:
    ~Dependent() = default;
};

// Owns the memory of one component, one helper, or all services of a scope, and keeps the lives that those objects refer to.
// Ending and freeing are separate: the loop frees a life at the end of a frame, once no task or pointer holds it any more.
class Life : public std::enable_shared_from_this<Life>, private Link {
public:
    // On the loop of the life that it keeps, or else on the current loop.
    static std::shared_ptr<Life> New(std::shared_ptr<Life> within = {});
    // For a helper: ends when its maker does. To avoid a cycle, it keeps the maker's memory only while one of its tasks runs.
    static std::shared_ptr<Life> NewPart(const std::shared_ptr<Life>& maker);

    // The other life is not freed before this one.
    void Keep(std::shared_ptr<Life> other);

    template <class T, class... Arguments>
    T& Make(Arguments&&... arguments) {
        Making making(*this, sizeof(T), std::align_val_t(alignof(T)));
        T* made = new (making.Memory) T(std::forward<Arguments>(arguments)...);
        making.Succeed([](void* object) { static_cast<T*>(object)->T::~T(); });
        return *made;
    }

    // Cancels Ended, then ends its dependents. Every Ref to its objects is empty from now on.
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
    struct Object {
        void* Address;
        std::align_val_t Alignment;
        void (*Destruct)(void*);
    };
    // An object under construction. If its constructor throws, what that has subscribed ends and the memory is freed.
    struct Making {
        Making(Life& maker, std::size_t size, std::align_val_t alignment);
        ~Making();
        void Succeed(void (*destruct)(void*));
        // The life of the object under construction, if the address lies within that object.
        static Life* LifeAt(const void* address);

        Life* Maker;
        Making* Outer;
        void* Memory;
        std::size_t Size;
        std::align_val_t Alignment;
        CurrentLoop OnMakersLoop;
        Link Dependents;
        static thread_local Making* Current;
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
    static std::shared_ptr<Life> NewOn(Loop* loop);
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
