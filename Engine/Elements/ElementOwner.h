// The owner of a callback, a Living object or an element. The callback runs only while its owner is alive; an exception from it
// is logged, and the other callbacks still run.
#pragma once
#include "Tasks/Task.h"

#include <exception>
#include <memory>

class Element;

class ElementOwner {
public:
    ElementOwner(const Living& owner) : _life(owner.GetLife()) {}
    ElementOwner(const Element& owner);
    bool IsAlive() const {
        if (_element) return *_element;
        const auto life = _life.lock();
        return life && life->IsAlive();
    }

    template <class Callback>
    void Run(Callback&& callback) const {
        if (!IsAlive()) return;
        try {
            callback();
        } catch (...) { Report(std::current_exception()); }
    }
    Element* GetElement() const { return _element ? *_element : nullptr; }

private:
    static void Report(const std::exception_ptr& failure);

    std::weak_ptr<Life> _life;
    std::shared_ptr<Element* const> _element;
};
