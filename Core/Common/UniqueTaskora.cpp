/*
 * Starts a step at the first request and gives later callers the same wrapper, whether the step
 * still runs or has ended. Run awaits the step, logs a failure other than a cancel, marks the
 * wrapper completed and then calls its listeners.
 */
#include "Common/UniqueTaskora.h"

#include "Logging/Log.h"

UniqueTaskora::Pointer UniqueTaskora::RunOnce(Pointer& variable, std::function<::Task<>()> factory) {
    if (!variable) variable = std::make_shared<UniqueTaskora>();
    const Pointer self = variable;  // the step may empty the variable
    if (self->_state != TaskState::None) return self;
    // Set before Run starts, so that a step which asks for itself gets this wrapper and doesn't
    // start twice.
    self->_state = TaskState::Running;
    Run(self, std::move(factory)).Forget();
    return self;
}

UniqueTaskora::Pointer UniqueTaskora::RunOnce(Pointer& variable, const std::function<::Task<>(CancelToken)>& factory,
                                              CancelToken token) {
    return RunOnce(variable, [factory, token = std::move(token)] { return factory(token); });
}

Task<> UniqueTaskora::Run(Pointer self, std::function<::Task<>()> factory) {
    try {
        self->_task = factory();
        co_await self->_task;
    } catch (const Cancelled&) {
    } catch (...) { Log::Default().Exception(std::current_exception()); }
    self->_task = Nothing();
    // Completed comes before the event, so that a listener added while it is raised is called at
    // once and not left waiting.
    self->_state = TaskState::Completed;
    self->_completed.Raise(self);
    self->_completed.Clear();
}

Subscription UniqueTaskora::OnCompleted(const Living& owner, Listener listener) {
    if (_state != TaskState::Completed) return _completed.Subscribe(owner, std::move(listener));
    Guarded([&] { listener(shared_from_this()); }, "A listener of", typeid(UniqueTaskora));
    return {};
}

Task<> ToTaskora(UniqueTaskora::Pointer task) { co_await task; }
