#include "Lifecycle/AbstractLifecycle.h"

#include "Lifecycle/AbstractLifecycleHandle.h"
#include "Lifecycle/LifecycleFlowStrategy.h"
#include "Lifecycle/LifecycleStack.h"

#include <algorithm>

ILifecycle& AbstractLifecycle::Strategy() {
    if (!_strategyInstance)
        _strategyInstance = &GetLife()->Make<LifecycleFlowStrategy>(static_cast<ILifecycleStrategyOwner&>(*this));
    return *_strategyInstance;
}

void AbstractLifecycle::SetResult(LifecycleResult result) {
    _result = result;
    if (const auto handle = Handle.Lock()) handle->SetResult(std::move(result));
}

void AbstractLifecycle::ExitLifecycle() {
    if (const auto handle = Handle.Lock()) return handle->RequestExitFromLifecycle();
    ExitAndShutdown().Forget();
}

Task<> AbstractLifecycle::ExitAndShutdown() {
    co_await ExitFlow();
    co_await TeardownFlow();
}

Task<> AbstractLifecycle::ExitNestedLifecycles() {
    for (const auto& nested : _nestedStacks)
        if (const auto stack = nested.Lock()) {
            stack->GetAllHandles(_nestedHandles);
            stack->Clear();
        }
    std::vector<std::shared_ptr<AbstractLifecycleHandle>> kept;
    std::vector<Task<>> exits;
    for (const auto& handle : std::vector(_nestedHandles)) {
        if (std::ranges::find(kept, handle) != kept.end()) continue;
        kept.push_back(handle);
        exits.push_back(ToTaskora(handle->Exit()));
    }
    _nestedHandles = std::move(kept);
    for (const auto& exit : exits) co_await exit;
}

Task<> AbstractLifecycle::TeardownNestedLifecycles() {
    std::vector<Task<>> teardowns;
    for (const auto& handle : std::vector(_nestedHandles)) teardowns.push_back(ToTaskora(handle->Teardown()));
    for (const auto& teardown : teardowns) co_await teardown;
}
