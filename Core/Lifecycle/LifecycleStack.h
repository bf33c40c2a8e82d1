#pragma once
#include "Lifecycle/ILifecycleStack.h"

class Scope;

// Its scope becomes the parent scope of handles that have none.
class LifecycleStack : public ILifecycleStack {
public:
    explicit LifecycleStack(Scope& scope) : _scope(scope) {}

    HandlePointer GetTopHandle() const override { return _handles.empty() ? nullptr : _handles.back(); }
    void GetAllHandles(std::vector<HandlePointer>& handles) const override;
    void Clear() override;
    void RequestExitFromHandle(AbstractLifecycleHandle& handle);
    // Ends with the transition that was started last.
    Task<> Settle() const;

private:
    void ShowWith(HandlePointer handle, bool cleanStack, TransitionPointer transition) override;
    void HideWith(HandlePointer handle, bool cleanStack, TransitionPointer transition) override;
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
