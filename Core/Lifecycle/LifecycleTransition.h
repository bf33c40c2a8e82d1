#pragma once
#include "Common/UniqueTaskora.h"

class AbstractLifecycleHandle;

// From one lifecycle to the next: the previous one exits and is torn down, then the next one is created and entered.
class LifecycleTransition : public Living {
public:
    using HandlePointer = std::shared_ptr<AbstractLifecycleHandle>;

    LifecycleTransition() = default;
    LifecycleTransition(HandlePointer previous, HandlePointer next) { Setup(std::move(previous), std::move(next)); }
    virtual ~LifecycleTransition() = default;

    // What an earlier transition of the stack still brings to an end goes before the next one is created.
    void Setup(HandlePointer previous, HandlePointer next, UniqueTaskora::Pointer earlier = {});
    bool IsReady() const { return _previousActivity || _nextActivity; }
    // Runs it once, however often it is called. Never fails.
    UniqueTaskora::Pointer Execute();
    virtual void Dispose();

protected:
    virtual Task<> Transition();

private:
    HandlePointer _previousActivity, _nextActivity;
    UniqueTaskora::Pointer _earlier, _task;
};
