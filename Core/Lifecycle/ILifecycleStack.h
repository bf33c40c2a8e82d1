#pragma once
#include "Lifecycle/LifecycleTransition.h"

// Lifecycles on top of each other, of which only the top one is live.
class ILifecycleStack : public Living {
public:
    using HandlePointer = std::shared_ptr<AbstractLifecycleHandle>;

    virtual ~ILifecycleStack() = default;

    // Both start the transition that they return. A clean stack forgets all other handles.
    template <class Transition = LifecycleTransition>
    std::shared_ptr<Transition> Show(HandlePointer handle, bool cleanStack) {
        auto transition = MakeShared<Transition>(*this);
        ShowWith(std::move(handle), cleanStack, transition);
        return transition;
    }
    // The lifecycle below starts anew, and gets the hidden one's result as its payload.
    template <class Transition = LifecycleTransition>
    std::shared_ptr<Transition> Hide(HandlePointer handle, bool cleanStack) {
        auto transition = MakeShared<Transition>(*this);
        HideWith(std::move(handle), cleanStack, transition);
        return transition;
    }

    virtual HandlePointer GetTopHandle() const = 0;
    virtual void GetAllHandles(std::vector<HandlePointer>& handles) const = 0;  // appends them, the lowest first
    // Forgets them; nothing exits.
    virtual void Clear() = 0;

protected:
    using TransitionPointer = std::shared_ptr<LifecycleTransition>;

    virtual void ShowWith(HandlePointer handle, bool cleanStack, TransitionPointer transition) = 0;
    virtual void HideWith(HandlePointer handle, bool cleanStack, TransitionPointer transition) = 0;
};
