/*
 * Carries out the change between two handles as a single task, which the first Execute creates and
 * later calls share. At least one handle must be set before that.
 */
#include "Lifecycle/LifecycleTransition.h"

#include "Common/Errors.h"
#include "Lifecycle/AbstractLifecycleHandle.h"
#include "Logging/Log.h"
#include "Records/TypeName.h"

void LifecycleTransition::Setup(HandlePointer previous, HandlePointer next, UniqueTaskora::Pointer earlier) {
    _previousActivity = std::move(previous);
    _nextActivity = std::move(next);
    _earlier = std::move(earlier);
}

UniqueTaskora::Pointer LifecycleTransition::Execute() {
    return UniqueTaskora::RunOnce(_task, [this] { return Transition(); });
}

void LifecycleTransition::Dispose() { Setup(nullptr, nullptr); }

Task<> LifecycleTransition::Transition() {
    if (!IsReady())
        throw InvalidOperation(ReadableTypeName(typeid(*this)) + " Not Ready, neither previous or next handle were provided.");
    // Copied into the coroutine, so a Dispose during a wait does not take the handles away.
    const auto previous = _previousActivity, next = _nextActivity;
    const auto earlier = std::exchange(_earlier, nullptr);

    Log::Engine().Debug("Transition starting");
    if (previous) {
        co_await previous->Exit();
        co_await previous->Teardown();
    }
    // The previous handle's exit does not wait for this. It is awaited even without a next handle,
    // so the end of this task also means the end of the earlier one.
    if (earlier) co_await earlier;
    if (next) {
        co_await next->Create();
        co_await next->Enter();
    }
    Log::Engine().Debug("Transition completed");
}
