#include "Lifecycle/AbstractLifecycleHandle.h"

#include "Common/Errors.h"
#include "Injection/Scope.h"
#include "Lifecycle/AbstractLifecycle.h"
#include "Lifecycle/LifecycleStack.h"
#include "Logging/Log.h"

AbstractLifecycleHandle::AbstractLifecycleHandle(Ref<Scope> parentScope, LifecyclePayload payload)
    : ParentScope(std::move(parentScope)), _payload(std::move(payload)) {}

AbstractLifecycleHandle::~AbstractLifecycleHandle() = default;

UniqueTaskora::Pointer AbstractLifecycleHandle::Begin(UniqueTaskora::Pointer& request,
                                                      Task<> (AbstractLifecycleHandle::*task)(CancelToken)) {
    return UniqueTaskora::RunOnce(request, [this, task] { return (this->*task)(_cancellationTokenSource); });
}

UniqueTaskora::Pointer AbstractLifecycleHandle::Create() {
    if (std::exchange(_startsAnew, false)) ForgetRound();
    if (_hasLeft) return Begin(_createTask, &AbstractLifecycleHandle::DoNothing);
    _hasBegun = true;
    return Begin(_createTask, &AbstractLifecycleHandle::CreateTask);
}

UniqueTaskora::Pointer AbstractLifecycleHandle::Enter() {
    return Begin(_enterTask, _hasLeft ? &AbstractLifecycleHandle::DoNothing : &AbstractLifecycleHandle::EnterTask);
}

UniqueTaskora::Pointer AbstractLifecycleHandle::Exit() {
    _startsAnew = false;
    return Begin(_exitTask, &AbstractLifecycleHandle::Leave);
}

UniqueTaskora::Pointer AbstractLifecycleHandle::Teardown() {
    return Begin(_teardownTask, _hasBegun ? &AbstractLifecycleHandle::TeardownTask : &AbstractLifecycleHandle::DoNothing);
}

Task<> AbstractLifecycleHandle::Leave(CancelToken token) {
    _hasLeft = true;
    co_await Finish(_createTask);
    co_await Finish(_enterTask);
    if (!_hasBegun) co_return;
    if (!_resultResolved) ResolveResult();
    co_await ExitTask(std::move(token));
}

Task<> AbstractLifecycleHandle::Finish(UniqueTaskora::Pointer request) {
    if (!request || request->State() == TaskState::Completed) co_return;
    Abandon();
    co_await request;
}

Task<> AbstractLifecycleHandle::RunExitAndShutdown() {
    co_await Exit();
    co_await Teardown();
}

void AbstractLifecycleHandle::Restart() {
    _payload = LifecyclePayload::Empty();
    _startsAnew = true;
}

void AbstractLifecycleHandle::ForgetRound() {
    _result.reset();
    _resultResolved = _hasBegun = _hasLeft = false;
    for (auto* request : {&_createTask, &_enterTask, &_exitTask, &_teardownTask}) request->reset();
}

std::shared_ptr<AbstractLifecycle> AbstractLifecycleHandle::RequireLifecycle() const {
    auto lifecycle = FindLifecycle();
    if (!lifecycle) throw InvalidOperation("The lifecycle hasn't been loaded");
    return lifecycle;
}

Task<> AbstractLifecycleHandle::CreateTask(CancelToken) {
    const auto lifecycle = RequireLifecycle();
    lifecycle->Handle = *this;
    co_await lifecycle->CreateFlow();
}

Task<> AbstractLifecycleHandle::EnterTask(CancelToken) { return RequireLifecycle()->EnterFlow(); }

Task<> AbstractLifecycleHandle::ExitTask(CancelToken) { return RequireLifecycle()->ExitFlow(); }

Task<> AbstractLifecycleHandle::TeardownTask(CancelToken) {
    const auto lifecycle = FindLifecycle();
    if (!lifecycle) co_return;  // its exit has already said so
    std::exception_ptr failure;
    try {
        co_await lifecycle->TeardownFlow();
    } catch (...) { failure = std::current_exception(); }
    lifecycle->Handle = nullptr;
    if (failure) std::rethrow_exception(failure);
}

void AbstractLifecycleHandle::SetResult(LifecycleResult result) {
    if (_result) return Log::Lifecycle().Error("Lifecycle Result already set for Lifecycle $" + ToString());
    _result = result;
    OnResultSet.Raise(result);
}

std::optional<LifecycleResult> AbstractLifecycleHandle::ResolveResult() {
    _resultResolved = true;
    if (_result) return _result;
    const auto lifecycle = FindLifecycle();
    if (!lifecycle) return std::nullopt;
    auto result = lifecycle->Result() ? lifecycle->Result() : lifecycle->GetResult();
    if (result) SetResult(*result);
    return result;
}

void AbstractLifecycleHandle::RequestExitFromLifecycle() {
    if (const auto stack = OwnerStack.Lock()) return stack->RequestExitFromHandle(*this);
    RunExitAndShutdown().Forget();
}

std::string AbstractLifecycleHandle::ToString() const { return "LifecycleHandle"; }
