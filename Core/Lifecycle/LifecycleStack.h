#pragma once
#include "Lifecycle/LifecycleTransition.h"

class Scope;

// Lifecycles on top of each other, of which only the top one is live.
class LifecycleStack : public Living {
public:
    using HandlePointer = std::shared_ptr<AbstractLifecycleHandle>;

    explicit LifecycleStack(Scope& scope) : _scope(scope) {}
    virtual ~LifecycleStack() = default;

    // Both start the transition that they return. A clean stack forgets all other handles.
    template <class Transition = LifecycleTransition>
    std::shared_ptr<Transition> Show(HandlePointer handle, bool cleanStack) {
        auto transition = MakeShared<Transition>(*this);
        Show(std::move(handle), cleanStack, TransitionPointer(transition));
        return transition;
    }
    // The lifecycle below starts anew, and gets the hidden one's result as its payload.
    template <class Transition = LifecycleTransition>
    std::shared_ptr<Transition> Hide(HandlePointer handle, bool cleanStack) {
        auto transition = MakeShared<Transition>(*this);
        Hide(std::move(handle), cleanStack, TransitionPointer(transition));
        return transition;
    }

    HandlePointer GetTopHandle() const { return _handles.empty() ? nullptr : _handles.back(); }
    void GetAllHandles(std::vector<HandlePointer>& handles) const;  // appends them, the lowest first
    // Forgets them; nothing exits.
    void Clear();
    void RequestExitFromHandle(AbstractLifecycleHandle& handle);

private:
    using TransitionPointer = std::shared_ptr<LifecycleTransition>;

    void Show(HandlePointer handle, bool cleanStack, TransitionPointer transition);
    void Hide(HandlePointer handle, bool cleanStack, TransitionPointer transition);
    void Start(TransitionPointer transition, HandlePointer previous, HandlePointer next);
    static void Detach(AbstractLifecycleHandle& handle);

    Scope& _scope;
    std::vector<HandlePointer> _handles;
    UniqueTaskora::Pointer _latest;
};

// The activities of the application.
class ApplicationLifecycleStack final : public LifecycleStack {
public:
    explicit ApplicationLifecycleStack(Scope& scope) : LifecycleStack(scope) {}
};
