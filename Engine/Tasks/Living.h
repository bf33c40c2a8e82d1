#pragma once
#include "Tasks/Life.h"

#include <concepts>
#include <cstddef>

// Base of everything that runs tasks on itself or owns callbacks. Knows its life from the moment it is made in.
class Living {
public:
    std::shared_ptr<Life> GetLife() const;

protected:
    Living() : _life(Life::Making::Current ? Life::Making::Current->Maker : nullptr) {}
    Living(const Living&) = delete;
    Living& operator=(const Living&) = delete;
    ~Living();
    bool IsConstructed() const { return _isConstructed; }

private:
    friend class Hold;
    friend class Scope;
    mutable Life* _life;
    mutable std::shared_ptr<Life> _own;  // of an object that was made in no life: lasts until its destructor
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

// A scene object or a component from outside: may be gone. Lock it for one use, or for as long as its memory is needed.
template <class T>
class Ref {
public:
    Ref() = default;
    Ref(std::nullptr_t) {}
    Ref(T& target) : _life(target.GetLife()), _target(&target) {}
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
    explicit operator bool() const { return Lock() != nullptr; }
    friend bool operator==(const Ref& a, const Ref& b) { return a.Lock() == b.Lock(); }

private:
    template <class>
    friend class Ref;
    std::weak_ptr<Life> _life;
    T* _target = nullptr;
};

// A helper that runs tasks but is neither a service nor a component. Its maker keeps it in a field, and it ends with the maker.
template <class T, class... Arguments>
std::shared_ptr<T> MakeShared(const Living& maker, Arguments&&... arguments) {
    auto life = Life::NewPart(maker.GetLife());
    auto& made = life->Make<T>(std::forward<Arguments>(arguments)...);
    return {std::move(life), &made};
}

// An object that always keeps the memory of the one around it. Whoever holds it there lets go of it when it ends.
template <class T, class... Arguments>
std::shared_ptr<T> MakeWithin(const Living& around, Arguments&&... arguments) {
    auto life = Life::New(around.GetLife());
    auto& made = life->Make<T>(std::forward<Arguments>(arguments)...);
    return {std::move(life), &made};
}

// The same on its own, for programs and tests.
template <class T, class... Arguments>
std::shared_ptr<T> MakeAlone(Arguments&&... arguments) {
    auto life = Life::New();
    auto& made = life->Make<T>(std::forward<Arguments>(arguments)...);
    return {std::move(life), &made};
}
