// The owner of a callback, a Living object or an element. The callback runs only while its owner is alive.
#pragma once
#include "Tasks/Task.h"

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

    Element* GetElement() const { return _element ? *_element : nullptr; }

private:
    std::weak_ptr<Life> _life;
    std::shared_ptr<Element* const> _element;
};
