/*
 * Keeps the handles in a vector with the top one last, and turns each Show or Hide into a
 * transition. The vector changes at once, while the handles' flows run asynchronously. Each
 * transition receives the task of the one before it through _latest, which Settle awaits as well.
 * A handle points to its stack from Show until Detach.
 */
#include "Lifecycle/LifecycleStack.h"

#include "Common/Errors.h"
#include "Injection/Scope.h"
#include "Lifecycle/AbstractLifecycleHandle.h"
#include "Logging/LoggerChannel.h"
#include "Records/TypeName.h"

#include <algorithm>

#include <fmt/format.h>

namespace {

const LoggerChannel stackLog("LifecycleStack");

// A transition that has started runs to its end, even if the caller of Show or Hide drops it.
Task<> KeepUntilDone(std::shared_ptr<LifecycleTransition> transition) { co_await transition->Execute(); }

}  // namespace

void LifecycleStack::ShowWith(HandlePointer handle, bool cleanStack, TransitionPointer transition) {
    stackLog.Info("Show " + handle->ToString());
    // Checked before anything changes, so a refused handle leaves both stacks as they were.
    if (const auto* owner = handle->OwnerStack.Lock().get(); owner && owner != this)
        throw InvalidOperation(fmt::format("Handle {} already owned by a different LifecycleStack {}, can't be reparented.",
                                           handle->ToString(), ReadableTypeName(typeid(*owner))));
    // Removed before the top is read: with A below B, showing B again makes A the previous handle.
    if (std::erase(_handles, handle))
        stackLog.Error(fmt::format("Handle {} already present in stack, setting to top.", handle->ToString()));

    if (!handle->ParentScope) handle->ParentScope = _scope;
    handle->OwnerStack = *this;
    // Read before Clear, or a clean stack would leave the transition no handle to exit.
    const auto previous = GetTopHandle();
    if (cleanStack) Clear();
    _handles.push_back(handle);
    Start(std::move(transition), previous, std::move(handle));
}

void LifecycleStack::HideWith(HandlePointer handle, bool cleanStack, TransitionPointer transition) {
    if (!std::erase(_handles, handle))
        throw InvalidOperation(
            fmt::format("Handle {} not owned by this LifecycleStack, can't be hidden here.", handle->ToString()));
    if (cleanStack) Clear();
    Detach(*handle);
    // Null if the stack is empty or was just cleaned; the transition then only exits and tears
    // down the hidden handle.
    const auto next = GetTopHandle();
    if (next) {
        next->Restart();
        // The result is fetched before the transition below starts the hidden handle's exit and
        // teardown.
        if (const auto result = handle->ResolveResult()) next->SetPayload(LifecyclePayload(result->Value()));
    }
    Start(std::move(transition), std::move(handle), next);
}

void LifecycleStack::Start(TransitionPointer transition, HandlePointer previous, HandlePointer next) {
    // Setup must get the earlier task before the next line replaces it.
    transition->Setup(std::move(previous), std::move(next), _latest);
    _latest = transition->Execute();
    // Execute is called a second time in there, which yields the same task and runs nothing twice.
    KeepUntilDone(std::move(transition)).Forget();
}

Task<> LifecycleStack::Settle() const {
    // The local copy keeps the awaited task even if another transition replaces _latest meanwhile.
    if (const auto latest = _latest) co_await latest;
}

void LifecycleStack::GetAllHandles(std::vector<HandlePointer>& handles) const {
    handles.insert(handles.end(), _handles.begin(), _handles.end());
}

void LifecycleStack::Clear() {
    for (const auto& handle : std::exchange(_handles, {})) Detach(*handle);
}

// Shared pointers compare by address, so the one built here matches the one in the vector.
void LifecycleStack::RequestExitFromHandle(AbstractLifecycleHandle& handle) { Hide({handle.GetLife(), &handle}, false); }

void LifecycleStack::Detach(AbstractLifecycleHandle& handle) {
    handle.OwnerStack = nullptr;
    handle.ParentScope = nullptr;
}
