#pragma once
#include "Common/UniqueTaskora.h"
#include "Lifecycle/LifecyclePayload.h"

class AbstractLifecycle;
class LifecycleStack;
class Scope;

// Stands for a lifecycle that isn't loaded yet, and runs it. Each request runs once, and waiting for it always ends well: what
// goes wrong is logged.
class AbstractLifecycleHandle : public Living {
public:
    AbstractLifecycleHandle(Ref<Scope> parentScope, LifecyclePayload payload);
    virtual ~AbstractLifecycleHandle();

    Ref<LifecycleStack> OwnerStack;
    Ref<Scope> ParentScope;  // of every scope that is built while the lifecycle is created

    UniqueTaskora::Pointer Create();
    UniqueTaskora::Pointer Enter();
    // From now on nothing of this handle begins any more. What already runs is told to stop, and waited for.
    UniqueTaskora::Pointer Exit();
    UniqueTaskora::Pointer Teardown();
    Task<> RunExitAndShutdown();
    // The next Create() begins another round. The last one may still be on its way out.
    void Restart();

    const LifecyclePayload& Payload() const { return _payload; }
    void SetPayload(LifecyclePayload payload) { _payload = std::move(payload); }

    // The first result counts.
    const std::optional<LifecycleResult>& Result() const { return _result; }
    void SetResult(LifecycleResult result);
    std::optional<LifecycleResult> ResolveResult();
    Event<LifecycleResult> OnResultSet;

    void RequestExitFromLifecycle();

    virtual std::string ToString() const;  // for the log

protected:
    virtual std::shared_ptr<AbstractLifecycle> FindLifecycle() const = 0;
    virtual Task<> CreateTask(CancelToken token);
    virtual Task<> EnterTask(CancelToken token);
    virtual Task<> ExitTask(CancelToken token);
    virtual Task<> TeardownTask(CancelToken token);
    // The lifecycle is still being created or entered, but no longer wanted.
    virtual void Abandon() {}

    bool HasLeft() const { return _hasLeft; }

private:
    std::shared_ptr<AbstractLifecycle> RequireLifecycle() const;
    UniqueTaskora::Pointer Begin(UniqueTaskora::Pointer& request, Task<> (AbstractLifecycleHandle::*task)(CancelToken));
    Task<> Leave(CancelToken token);
    Task<> Finish(UniqueTaskora::Pointer request);
    Task<> DoNothing(CancelToken) { co_return; }
    void ForgetRound();

    CancelSource _cancellationTokenSource;
    LifecyclePayload _payload;
    std::optional<LifecycleResult> _result;
    UniqueTaskora::Pointer _createTask, _enterTask, _exitTask, _teardownTask;
    bool _resultResolved = false;
    bool _hasBegun = false, _hasLeft = false, _startsAnew = false;
};
