#pragma once
#include "Tasks/Life.h"

#include <concepts>
#include <cstddef>
#include <typeinfo>

// The type of placeholders in base classes. A subclass's method of the same name hides the placeholder, which lets the
// compiler notice that method even when it is private.
struct NotDeclared {};

// Base of everything that runs tasks on itself or owns callbacks: services, components and their helpers.
//
//   class Doorbell final : public Living {
//   public:
//       explicit Doorbell(ISubscriber<Visitor>& visitors) {
//           visitors.Subscribe(*this, [this](const Visitor&) { Ring().Forget(); });  // until the doorbell ends
//       }
//       Task<> Ring() { co_await Delay(1, Ended()); }  // `this` stays valid for as long as the task runs
//   };
//
// It ends with its scope, its scene object or its maker. Only an object that was made by one of these (see MakeShared) can run
// tasks; one on the stack or from make_unique can own callbacks, and ends in its destructor.
class Living {
public:
    // Cancelled when this object ends.
    CancelToken Ended() const { return GetLife()->Ended; }
    std::shared_ptr<Life> GetLife() const;

    static constexpr NotDeclared Construct{};

protected:
    Living() : _life(Life::Making::LifeAt(this)) {}
    Living(const Living&) = delete;
    Living& operator=(const Living&) = delete;
    ~Living();
    bool IsConstructed() const { return _isConstructed; }

private:
    friend class Hold;
    friend class Lifetime;
    friend class Scope;
    void UseOwnLife(std::shared_ptr<Life> life);

    mutable Life* _life;
    mutable std::shared_ptr<Life> _own;  // set if no life owns this object's memory
    mutable int _tasks = 0;
    bool _isConstructed = false;  // a scope has called its Construct
};

// Keeps the memory of an object while a task may touch it.
class Hold {
public:
    Hold() = default;
    Hold(const Hold&) = delete;
    ~Hold();

    void Take(const Living& object);
    const Life* Of() const { return _life.get(); }
    Loop* OwnLoop() const { return _life->GetLoop(); }

private:
    std::shared_ptr<Life> _life;
    const Living* _object = nullptr;
};

[[noreturn]] void ThrowEmptyRef(const std::type_info& type);

// A weak reference to a Living object, or to an interface of one. It is empty once the object has ended, and safe to keep.
//   if (const auto door = _door.Lock()) door->Open();  // where it may be gone
//   _door->Open();                                     // where it must be there: throws if it isn't
template <class T>
class Ref {
public:
    Ref() = default;
    Ref(std::nullptr_t) {}
    Ref(T& target) : _life(AsLiving(target).GetLife()), _target(&target) {}
    Ref(T* target) {
        if (target) *this = Ref(*target);
    }
    template <class U>
        requires std::convertible_to<U*, T*>
    Ref(const Ref<U>& other) : _life(other._life), _target(other._target) {}

    std::shared_ptr<T> Lock() const {
        auto life = _life.lock();
        return life && life->IsAlive() ? std::shared_ptr<T>(std::move(life), _target) : nullptr;
    }
    T* operator->() const {
        if (!*this) ThrowEmptyRef(typeid(T));
        return _target;
    }
    T& operator*() const { return *operator->(); }
    explicit operator bool() const { return Lock() != nullptr; }
    friend bool operator==(const Ref& a, const Ref& b) { return a.Lock() == b.Lock(); }

private:
    template <class>
    friend class Ref;
    static const Living& AsLiving(T& target) {
        if constexpr (std::derived_from<T, Living>)
            return target;
        else
            return dynamic_cast<const Living&>(target);
    }

    std::weak_ptr<Life> _life;
    T* _target = nullptr;
};

// Makes a helper that runs tasks but is neither a service nor a component. It ends with its maker, or earlier, when the last
// copy of the returned pointer is dropped.
template <class T, class... Arguments>
std::shared_ptr<T> MakeShared(const Living& maker, Arguments&&... arguments) {
    auto life = Life::NewPart(maker.GetLife());
    auto& made = life->Make<T>(std::forward<Arguments>(arguments)...);
    return {&made, [life = std::move(life)](T*) mutable { std::exchange(life, nullptr)->End(); }};
}

// Makes an object that keeps the memory of `around`, as a component keeps its scene object's. If `around` holds the returned
// pointer, it must drop it when it ends, or neither is freed.
template <class T, class... Arguments>
std::shared_ptr<T> MakeWithin(const Living& around, Arguments&&... arguments) {
    auto life = Life::New(around.GetLife());
    auto& made = life->Make<T>(std::forward<Arguments>(arguments)...);
    return {std::move(life), &made};
}

// Makes an object without an owner, on the current loop. It lasts while the pointer or one of its own tasks holds it.
template <class T, class... Arguments>
std::shared_ptr<T> MakeAlone(Arguments&&... arguments) {
    auto life = Life::New();
    auto& made = life->Make<T>(std::forward<Arguments>(arguments)...);
    return {std::move(life), &made};
}
